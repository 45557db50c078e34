import { expect, test } from 'vitest'
import { contactLines, isMaskedInChat } from '@/components/people/CardInfo/cardLayouts'
import { faceFields, faceInput } from '@/components/people/CardInfo/faceForm'
import { cardView, type CardViewOptions } from '@/areas/card/cardPage/cardView'
import { firstProblem, toCardForm, toCardRequest, type CardForm } from '@/areas/card/editCard/cardForm'

const live = { readonly: false, preview: false }
const secret = { name: '林知远', isHomePagePrivate: true, isPublicScoped: false }
const seen = (given: Partial<CardViewOptions>) =>
  cardView({ signedIn: true, own: false, card: secret, shop: false, service: false, mode: live, ...given })
const texts = (buttons: { text: string }[]) => buttons.map(({ text }) => text).join(' ')

test('who looks at a card decides what he reads and what he can do', () => {
  const table: [given: Partial<CardViewOptions>, masked: boolean, phone: string | undefined, buttons: string][] = [
    // an owner reads and changes everything, also on a card that others read masked
    [{ own: true }, false, undefined, '编辑名片 切换风格 我的咨询 访问数据 发给朋友'],
    // through a visitor's eyes
    [{ own: true, mode: { ...live, readonly: true } }, true, undefined, '交换名片 存入名片夹 咨询个人 发给朋友'],
    [{}, true, undefined, '交换名片 存入名片夹 咨询个人 发给朋友'],
    [{ shop: true }, true, undefined, '交换名片 存入名片夹 咨询个人 小店客服'],
    // a number that is masked is not dialled
    [{ service: true }, true, 'consult', '交换名片 存入名片夹 咨询个人 付费咨询'],
    // saving a card says nothing about exchanging it
    [{ card: { ...secret, isAddFolder: 1 } }, true, undefined, '交换名片 已存入名片 咨询个人 发给朋友'],
    [{ card: { ...secret, exchangeStatus: 1 } }, false, 'call', '已互换 存入名片夹 咨询个人 打电话'],
    [{ card: { ...secret, exchangeStatus: 1 }, service: true }, false, 'call', '已互换 存入名片夹 咨询个人 付费咨询'],
    [{ card: { name: '周慕云' } }, false, 'call', '交换名片 存入名片夹 咨询个人 打电话'],
  ]
  for (const [given, masked, phone, buttons] of table) {
    const view = seen(given)
    expect([view.masked, view.phone?.key, texts([...view.main, ...view.more])]).toEqual([masked, phone, buttons])
  }
})

test('a tap asks for a login, does its work, or does nothing on a card that is only looked through', () => {
  const taps = (given: Partial<CardViewOptions>) => {
    const { main, code, avatar, menu } = seen(given)
    return [main[0]!.tap, code.tap, avatar.key, avatar.tap, texts(menu)].join()
  }
  expect(taps({ signedIn: false })).toBe('login,login,picture,login,创建我的名片 我的名片夹 发名片')
  expect(taps({ hasCard: true, fromList: true })).toBe('run,run,picture,run,返回我的名片 返回名片夹 发名片')
  expect(taps({ own: true })).toBe('run,run,avatar,run,自己视角 我的名片夹 名片设置 发名片')
  expect(taps({ own: true, mode: { readonly: true, preview: false } })).toBe(
    'nothing,run,picture,run,访客视角 我的名片夹 发名片',
  )
  expect(taps({ own: true, mode: { readonly: false, preview: true } })).toBe('nothing,nothing,picture,run,返回')
})

test.each([
  ['一二三四五六', '一二三四五六的个人名片'],
  ['一二三四五六七', '一二三四五六七的名片'],
  ['一二三四五六七八', '一二三四...的个人名片'],
])('the bar names %s', (name, title) => {
  expect(seen({ card: { name } }).title).toBe(title)
  expect(seen({ card: { name }, own: true }).title).toBe('我的个人名片')
})

test('masks keep the start of a text, however short; in a conversation each line has its own', () => {
  const card = { mobile: '138', email: 'lin@example.com', detailAddress: '', isPhonePrivate: true }
  const read = (isMasked: Parameters<typeof contactLines>[1]) => contactLines(card, isMasked).map(({ text }) => text)
  expect(read(() => true)).toEqual(['138*******', 'lin*******', ''])
  expect(read(isMaskedInChat({ ...card, isPublicScoped: true }))).toEqual(['138*******', card.email, ''])
  expect(read(isMaskedInChat(card))).toEqual(['138', card.email, ''])
})

test('typing on a face brings all of its fields, and marks what is missing or cannot be right', () => {
  const card = { id: 1, name: '', mobile: '1380000000', email: 'lin@example.com', longitude: 120.2, latitude: 30.2 }
  const typed = faceFields(card, { detailAddress: '文华路88号' })
  expect(typed).toMatchObject({ name: '', position: '', detailAddress: '文华路88号', longitude: 120.2 })
  expect(typed).not.toHaveProperty('id')
  const wrong = (['name', 'position', 'workUnit', 'mobile', 'email', 'detailAddress'] as const).filter(
    name => faceInput(typed, name).wrong,
  )
  expect(wrong).toEqual(['name', 'mobile'])
})

test('what a card lacks is told from the top of the page', () => {
  const full = toCardForm({
    headImg: 'https://storage/me.jpg',
    name: '林知远',
    mobile: '13800000004',
    email: 'lin@example.com',
    detailAddress: '文华路88号',
    briefIntroduction: '审计与税务',
    professionInfo: [{ id: 1, content: '审计' }],
  })
  const [mobile, email] = full.contactInfo
  const table: [change: Partial<CardForm>, text?: string, field?: string][] = [
    [{}],
    [{ headImg: '', name: '' }, '请上传头像信息', 'face'],
    [{ mobile: '138', email: '' }, '请填写正确的手机号码', 'face'],
    [{ detailAddress: '', briefIntroduction: '' }, '请输入地址信息', 'face'],
    [{ contactInfo: [mobile!, { ...email!, error: true }] }, '请填写正确的邮箱信息', 'contact-1'],
    [{ briefIntroduction: '', professionInfo: [] }, '请填写我的擅长/优势', 'strengths'],
    [{ professionInfo: [] }, '请添加行业标签信息', 'labels'],
    [
      { diyInfo: [{ id: 1, key: 'video', title: '', content: '', files: [], loading: true }] },
      '文件正在上传中,请稍后再提交',
    ],
  ]
  for (const [change, text, field] of table) {
    const problem = firstProblem({ ...full, ...change })
    expect([problem?.text, problem?.field]).toEqual([text, field])
  }
})

test('a card keeps what is stored, and nothing of how it got there', () => {
  const files = [
    { path: 'https://storage/1.jpg', name: '1.jpg', tempFilePath: '/phone/1.jpg' },
    { path: '/phone/2.jpg', name: '2.jpg' },
  ]
  const block = { id: 7, key: 'cloud', title: '资料', content: '', loading: true, files } as const
  const body = toCardRequest(
    toCardForm({ bgimg: 'https://storage/b.png?x=1', isWeChatPrivate: true, diyInfo: [block as never] }),
  )
  expect(body).toMatchObject({ bgimg: 'https://storage/b.png', isWeChatPrivate: true, isPublicScoped: true })
  expect(body.diyInfo).toEqual([
    {
      id: 7,
      key: 'cloud',
      title: '资料',
      content: '',
      files: [{ path: 'https://storage/1.jpg', name: '1.jpg', size: 0 }],
    },
  ])
  expect(toCardRequest(toCardForm(body))).toEqual(body)
})
