import { expect, test } from 'vitest'
import { getContactLines, createMaskedFieldCheck } from '@/components/people/CardInfo/cardLayouts'
import { getEditableCardFields, getCardTextInput } from '@/components/people/CardInfo/faceForm'
import { createCardView, type CardViewOptions } from '@/areas/card/cardPage/cardView'
import { findCardFormProblem, toCardForm, toCardRequest, type CardForm } from '@/areas/card/editCard/cardForm'

const live = { readonly: false, preview: false }
const secret = { name: '林知远', isHomePagePrivate: true, isPublicScoped: false }
const viewOf = (options: Partial<CardViewOptions>) =>
  createCardView({ signedIn: true, own: false, card: secret, shop: false, service: false, mode: live, ...options })
const texts = (buttons: { text: string }[]) => buttons.map(({ text }) => text).join(' ')

test('the texts and the buttons that a visitor sees on a card depend on his relation to its owner', () => {
  const table: [options: Partial<CardViewOptions>, masked: boolean, phone: string | undefined, buttons: string][] = [
    // The owner reads and changes everything, even if other users see parts of the card masked.
    [{ own: true }, false, undefined, '编辑名片 切换风格 我的咨询 访问数据 发给朋友'],
    // The owner looks at his card as a visitor sees it.
    [{ own: true, mode: { ...live, readonly: true } }, true, undefined, '交换名片 存入名片夹 咨询个人 发给朋友'],
    [{}, true, undefined, '交换名片 存入名片夹 咨询个人 发给朋友'],
    [{ shop: true }, true, undefined, '交换名片 存入名片夹 咨询个人 小店客服'],
    // A masked phone number can't be called, so the button offers a paid consultation.
    [{ service: true }, true, 'consult', '交换名片 存入名片夹 咨询个人 付费咨询'],
    // A visitor can save a card without exchanging his own for it.
    [{ card: { ...secret, isAddFolder: 1 } }, true, undefined, '交换名片 已存入名片 咨询个人 发给朋友'],
    [{ card: { ...secret, exchangeStatus: 1 } }, false, 'call', '已互换 存入名片夹 咨询个人 打电话'],
    [{ card: { ...secret, exchangeStatus: 1 }, service: true }, false, 'call', '已互换 存入名片夹 咨询个人 付费咨询'],
    [{ card: { name: '周慕云' } }, false, 'call', '交换名片 存入名片夹 咨询个人 打电话'],
  ]
  for (const [options, masked, phone, buttons] of table) {
    const view = viewOf(options)
    expect([view.masked, view.phone?.key, texts([...view.main, ...view.more])]).toEqual([masked, phone, buttons])
  }
})

test('a tap on a card asks a signed-out user to log in, works for others, and does nothing in a preview', () => {
  const taps = (options: Partial<CardViewOptions>) => {
    const { main, code, avatar, menu } = viewOf(options)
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
])('the title of the card of %s is "%s", that of the user’s own card is 我的个人名片', (name, title) => {
  expect(viewOf({ card: { name } }).title).toBe(title)
  expect(viewOf({ card: { name }, own: true }).title).toBe('我的个人名片')
})

test('a masked text shows its first three characters; in a chat, only the lines that the owner has hidden are masked', () => {
  const card = { mobile: '138', email: 'lin@example.com', detailAddress: '', isPhonePrivate: true }
  const read = (isMasked: Parameters<typeof getContactLines>[1]) =>
    getContactLines(card, isMasked).map(({ text }) => text)
  expect(read(() => true)).toEqual(['138*******', 'lin*******', ''])
  expect(read(createMaskedFieldCheck({ ...card, isPublicScoped: true }))).toEqual(['138*******', card.email, ''])
  expect(read(createMaskedFieldCheck(card))).toEqual(['138', card.email, ''])
})

test('after a change of one field, the form has all fields of the card and marks a missing name and a wrong phone number', () => {
  const card = { id: 1, name: '', mobile: '1380000000', email: 'lin@example.com', longitude: 120.2, latitude: 30.2 }
  const typed = getEditableCardFields(card, { detailAddress: '文华路88号' })
  expect(typed).toMatchObject({ name: '', position: '', detailAddress: '文华路88号', longitude: 120.2 })
  expect(typed).not.toHaveProperty('id')
  const wrong = (['name', 'position', 'workUnit', 'mobile', 'email', 'detailAddress'] as const).filter(
    name => getCardTextInput(typed, name).wrong,
  )
  expect(wrong).toEqual(['name', 'mobile'])
})

test('the form of a card reports its first problem from the top of the page', () => {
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
    const problem = findCardFormProblem({ ...full, ...change })
    expect([problem?.text, problem?.field]).toEqual([text, field])
  }
})

test('a card is saved with its uploaded files only, and without the temporary data of the form', () => {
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
