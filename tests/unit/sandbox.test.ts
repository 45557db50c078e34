import { once } from 'node:events'
import { connect } from 'node:net'
import { expect, test } from 'vitest'
import { oauthTokenCall } from '@/api/account/login'
import { userInfoUpd, yxAttentionDetail } from '@/api/account/user'
import { getCallRecord } from '@/api/calls/media'
import {
  cardFolderCount,
  consultServiceInfo,
  exchange,
  generatePoster,
  getRecentVisitList,
  getVisitPageList,
  queryStoreService,
  submitCard,
  updateCardInfo,
} from '@/api/card'
import {
  consultancyAdd,
  consultancyEdit,
  consultancyUpdate,
  consultCardIncome,
  myConsultCallRecord,
  pageConsultService,
} from '@/api/consult'
import { deleteWt, getQuestionList, getQuestionsMaterial } from '@/api/essays/essay'
import { pageEceData } from '@/api/essays/study'
import { homeIndexList, smHomeFindProducts, userNetworkList } from '@/api/home/home'
import { yxFullTextSearch } from '@/api/home/search'
import { getAllBrowsingHistory, getCollectionList } from '@/api/library/kept'
import { getCollectList } from '@/api/library/saved'
import { chatMsgSend, chatMsgUserList, messagePageList } from '@/api/messages/message'
import { type Order, myOrderListForPage } from '@/api/orders/order'
import { detail } from '@/api/shop/product'
import { oneClickWorksMounting, worksManagementPage, worksUnShare } from '@/api/shop/showroom'
import { createUserPaintingWorks, getPaintById, myCredit, type PaintWork } from '@/api/studio/painting'
import { commonWorkDataSave, getClickCreationWorkInfo } from '@/api/studio/wordArt'
import { searchWork } from '@/api/works/plaza'
import {
  addCollect,
  addLike,
  createWorkComment,
  getWorkCommentByTargetId,
  originalWorksDetail,
  smAddOrCancel,
  uploadOriginalWorks,
} from '@/api/works/works'
import { findIdNumberFault } from '@/utils/text/idNumber'
import { isBankCard } from '@/utils/text/text'
import { BANK_CARD, ID_NUMBER, SMS_CODE } from '../../sandbox/accounts'
import { ago } from '../../sandbox/clock'
import { drawPicture } from '../../sandbox/drawings/pictures'
import { storedFiles } from '../../sandbox/files'
import { startSandbox } from '../../sandbox/server'
import { originalWorks } from '../../sandbox/works/originals'

test('a browser that disconnects in the middle of a request does not stop the sandbox for others', async () => {
  const sandbox = await startSandbox()
  const { port } = new URL(sandbox.origin)
  const pause = () => new Promise(resolve => setTimeout(resolve, 50))
  for (const [request, wait] of [
    ['POST /oauth/token HTTP/1.1\r\nHost: sandbox\r\nContent-Length: 100\r\n\r\nhalf', pause],
    ['GET /yxvbapi/user/yxUserInfo HTTP/1.1\r\nHost: sandbox\r\n\r\n', () => {}],
  ] as const) {
    const browser = connect(Number(port), '127.0.0.1')
    await new Promise<void>(sent => browser.write(request, () => sent()))
    await wait()
    browser.destroy()
    await once(browser, 'close')
    await pause()
  }

  expect((await fetch(`${sandbox.origin}/no/such/call`)).status).toBe(404)
  expect([...sandbox.missing]).toEqual(['GET /no/such/call'])
  sandbox.stop()
})

const page = { page: 1, limit: 99 }
/** Returns a function that sends requests with the login of this account. It returns the data of the answer as text. */
const as =
  ({ origin }: { origin: string }, role: string) =>
  async ({ method, path }: { method: string; path: string }, body: object = {}) => {
    const headers = { authorization: `bearer ${role}`, 'content-type': 'application/json' }
    const isGet = method === 'GET'
    const url = `${new URL(path, origin).href}${isGet ? `?${new URLSearchParams(body as Record<string, string>)}` : ''}`
    const answer = await fetch(url, { method, headers, body: isGet ? undefined : JSON.stringify(body) })
    return JSON.stringify(((await answer.json()) as { data: unknown }).data)
  }

type Caller = ReturnType<typeof as>
test('a file that a user has uploaded is downloaded and never opened, but the platform’s own pages open', async () => {
  const sandbox = await startSandbox()
  storedFiles.set('page.html', { type: 'text/html', bytes: '<script>1</script>' })
  const readDisposition = async (path: string) =>
    (await fetch(sandbox.origin + path)).headers.get('content-disposition')
  expect([
    await readDisposition('/oss/page.html'),
    await readDisposition('/files/universe/index.html?id=3101'),
  ]).toEqual(['attachment', null])
  storedFiles.delete('page.html')
  sandbox.stop()
})

test("a user's likes and comments are shown on all pages with his new name, and the author of the work gets a notice", async () => {
  const sandbox = await startSandbox()
  const [buyer, owner] = [as(sandbox, 'buyer'), as(sandbox, 'owner')]
  const work = { type: 19, target: 702 }

  await buyer(userInfoUpd, { nickName: '小沈' })
  await buyer(addLike, { ...work, status: 0 })
  await buyer(createWorkComment, { ...work, content: '写得好' })
  await buyer(smAddOrCancel, { toUserId: 1003 })
  const notices = await owner(messagePageList, { typeId: 12, ...page })
  for (const action of ['小沈 赞了您的作品', '小沈 评论了您的作品：写得好', '小沈 关注了您'])
    expect(notices).toContain(action)
  expect(await owner(getWorkCommentByTargetId, { ...work, ...page })).toContain('小沈')
  expect(await buyer(yxAttentionDetail, { toUserId: 1003 })).toContain('"fansAttention":1')
  expect(await buyer(searchWork, { searchContent: '周慕云', type: 1, ...page })).toContain('"follow":0')

  const poster = () => owner(generatePoster, { posterLayout: 1 })
  expect(await poster()).not.toBe(await poster()) // each poster needs a new address, because browsers keep the picture of an address

  await owner(detail, { productId: 512 })
  await owner(addCollect, work)
  await owner(commonWorkDataSave, { type: 2, worksId: 7101 })
  expect(await owner(getAllBrowsingHistory, { dataType: '', ...page })).toContain('"productId":512')
  expect(await owner(getCollectionList, { tab: 2, ...page })).toContain('"workId":702')
  expect(await owner(getCollectList, { bizType: 'YC', ...page })).toContain('7101')
  sandbox.reset()
  sandbox.stop()
})

test('a new user has no visitors at first; others find his card at once, and he sees who opens it or wants to exchange cards', async () => {
  const sandbox = await startSandbox()
  const [newcomer, buyer, owner] = [as(sandbox, 'newcomer'), as(sandbox, 'buyer'), as(sandbox, 'owner')]
  const countVisitors = async (who: Caller) =>
    (JSON.parse(await who(getRecentVisitList)) as { num: number }[]).reduce((sum, { num }) => sum + num, 0)
  const visitors = async (who: Caller) =>
    (JSON.parse(await who(getVisitPageList, page)) as { data: { createTime: string }[] }).data

  await newcomer(submitCard, { name: '苏晚舟', position: '插画师', latitude: 31.2, longitude: 121.5 })
  expect(await buyer(userNetworkList, { ...page, cityCode: '310100' })).toContain('苏晚舟')
  await newcomer(consultancyAdd, { executorId: 1001, price: 3, categoryName: '法律咨询', businessDays: [] })
  expect(await buyer(consultServiceInfo, { userId: 1001 })).toContain('"consultNum":0')
  expect([await countVisitors(newcomer), await visitors(newcomer)]).toEqual([0, []])
  expect(await buyer(userNetworkList, { ...page, orderType: 1 })).toMatch(
    /^{"data":\[{"userId":1001,"userName":"苏晚舟"/,
  )
  expect(await buyer(yxAttentionDetail, { toUserId: 1001 })).toContain('苏晚舟')

  for (const userId of [1001, 1001, 1003]) await buyer(queryStoreService, { userId })
  expect([await countVisitors(newcomer), (await visitors(newcomer)).length]).toEqual([1, 1])
  const since = ago(6).slice(0, 10)
  const all = await visitors(owner)
  expect(all.filter(({ createTime }) => createTime >= since)).toHaveLength(await countVisitors(owner))

  await buyer(exchange, { targetUserId: 1001 })
  expect(await newcomer(messagePageList, { typeId: 12, ...page })).toContain('沈青禾 想与您交换名片')
  expect(await newcomer(cardFolderCount)).toContain('"exchangeCount":1,"exchangeReadCount":1')
  await newcomer(updateCardInfo, { id: 9001, isPublicScoped: false })
  expect(await buyer(userNetworkList, page)).not.toContain('苏晚舟')

  // The owner has written this message himself, although his app marks it as one for an assistant.
  await owner(chatMsgSend, { toUserId: 1002, toUserType: 0, contentType: 1, message: '我本人来答复', action: 1 })
  const talk = { toUserId: 1003, toUserType: 0, ...page }
  expect(await buyer(chatMsgUserList, { ...talk, action: 0 })).toContain('我本人来答复')
  sandbox.reset()
  sandbox.stop()
})

test('a search finds entries by the words that they show, also offers of members of a shop, and finds nothing by other words', async () => {
  const sandbox = await startSandbox()
  const [buyer, member] = [as(sandbox, 'buyer'), as(sandbox, 'leader')]
  const form = { executorId: 1301, price: 3, categoryName: '知识产权', detailedDescription: '', businessDays: [] }
  await member(consultancyAdd, form)
  const everything = { ...page, type: 0 }
  const [order] = (JSON.parse(await buyer(myOrderListForPage, { ...page, keyword: '' })) as { data: Order[] }).data
  const table: [list: Parameters<Caller>[0], query: object, finds: string][] = [
    [pageConsultService, { keyword: '合同' }, '周慕云'],
    [pageConsultService, { keyword: '商标' }, '唐若谷'],
    [pageConsultService, { cardRelatesId: 62 }, '陈嘉树'],
    [homeIndexList, {}, '陈嘉树'],
    [yxFullTextSearch, { ...everything, keyWord: '陈嘉树 知识产权' }, '陈嘉树'],
    [yxFullTextSearch, { ...everything, keyWord: '用户协议' }, '用户协议起草'],
    [smHomeFindProducts, { keyword: '用户协议' }, '用户协议起草'],
    [myOrderListForPage, { keyword: order!.orderNo }, order!.orderNo],
    [myOrderListForPage, { keyword: '加急' }, '加急4小时'],
    [pageEceData, { keyword: '人民论坛' }, '基础不牢'],
    [getQuestionList, { keyword: '', type: 2, examType: 1, question: '青禾申论小组' }, '社区养老'],
  ]
  for (const [list, query, finds] of table)
    expect(await buyer(list, { ...page, ...query }), JSON.stringify(query)).toContain(finds)
  for (const keyWord of ['price', '<b>'])
    expect(await buyer(yxFullTextSearch, { ...everything, keyWord })).not.toMatch(/:\[[^\]]/)
  expect(await buyer(myOrderListForPage, { ...page, keyword: '沈青禾' })).toContain('"total":0')
  sandbox.reset()
  sandbox.stop()
})

test('a user gets points for each friend who registers with his invitation, and for his first message to a painter', async () => {
  const sandbox = await startSandbox()
  const buyer = as(sandbox, 'buyer')
  const points = async () => (JSON.parse(await buyer(myCredit)) as { usableAccount: number }).usableAccount
  const before = await points()
  for (const mobile of ['13900007001', '13900007002'])
    await buyer(oauthTokenCall, { grant_type: 'sms_code', mobile, code: SMS_CODE, inviteCode: 'YD1002' })
  for (const message of ['在吗', '想画一张海报'])
    await buyer(chatMsgSend, { toUserId: 1102, toUserType: 0, contentType: 1, message, action: 0 })
  expect((await points()) - before).toBe(45)
  sandbox.reset()
  sandbox.stop()
})

test('a new price does not change earlier calls; only recorded calls can be read, and only by those who took part', async () => {
  const sandbox = await startSandbox()
  const [buyer, owner, professional] = [as(sandbox, 'buyer'), as(sandbox, 'owner'), as(sandbox, 'professional')]
  const readCalls = async () => [await professional(consultCardIncome), await buyer(myConsultCallRecord, page)]
  const before = await readCalls()
  const form = JSON.parse(await professional(consultancyEdit, { productId: 601004 })) as object
  await professional(consultancyUpdate, { ...form, price: 99 })
  expect(await professional(consultServiceInfo, { userId: 1004 })).toContain('"consultfeePrice":99')
  expect(await readCalls()).toEqual(before)

  expect(await buyer(getCallRecord, { billingId: 8007 })).toContain('林知远')
  expect(await professional(getCallRecord, { billingId: 8007 })).toContain('沈青禾')
  expect(await buyer(getCallRecord, { billingId: 8005 })).toBe('null')
  expect(await owner(getCallRecord, { billingId: 8007 })).toBe('null')
  sandbox.reset()
  sandbox.stop()
})

test('a work or a question that a user hides, no longer shares or has deleted disappears for all others, and they cannot change it', async () => {
  const sandbox = await startSandbox()
  const [buyer, owner] = [as(sandbox, 'buyer'), as(sandbox, 'owner')]
  const shown = { ...page, tab: 0, content: '' }

  await owner(oneClickWorksMounting, { id: 1720 })
  expect(await owner(worksManagementPage, shown)).toContain('"id":1720')
  originalWorks.rows = originalWorks.rows.filter(({ id }) => id !== 1720)
  expect(await owner(worksManagementPage, shown)).toMatch(/^(?!.*"id":1720).*"total":[1-9]/)

  const work = { id: 708, content: '只给自己看', masterImgUrl: '/files/works/1-0.jpg', upAndDownShelfStatus: 0 }
  await owner(addCollect, { type: 19, target: 708 })
  expect(await owner(getCollectionList, { tab: 2, ...page })).toContain('"workId":708')
  await buyer(worksUnShare, { id: 708 })
  await buyer(uploadOriginalWorks, { ...work, privilege: 0 })
  expect(await owner(originalWorksDetail, { id: 708 })).toBe('null')
  expect(await owner(getCollectionList, { tab: 2, ...page })).not.toContain('"workId":708')

  await buyer(deleteWt, { id: 44005 })
  expect(await buyer(getQuestionsMaterial, { id: 4400 })).toContain('"id":44005')
  await owner(deleteWt, { id: 44005 })
  expect(await owner(getQuestionsMaterial, { id: 4400 })).not.toContain('"id":44005')
  sandbox.reset()
  sandbox.stop()
})

test('a painting has the ordered settings, and only its author can make it again before it is published', async () => {
  const sandbox = await startSandbox()
  const [buyer, owner] = [as(sandbox, 'buyer'), as(sandbox, 'owner')]
  const order = { sceneSubjectId: 11, pictureSize: '16:9', styleId: '', modelSubjectId: 302 }
  const { id } = JSON.parse(await buyer(createUserPaintingWorks, order)) as { id: number }
  const painting = JSON.parse(await buyer({ method: 'GET', path: getPaintById.path.replace('{id}', `${id}`) }))
  expect(painting).toMatchObject({ ...order, style: '', modelSubject: '日系动漫', negativeDescription: '' })
  expect(drawPicture((painting as PaintWork).aiResponseImgUrls.split(',')[0]!)).toContain('width="600" height="338"')
  expect(await buyer({ ...getClickCreationWorkInfo, path: `${getClickCreationWorkInfo.path}?id=${id}` })).toContain(
    '16x9',
  )
  expect(await owner({ ...getClickCreationWorkInfo, path: `${getClickCreationWorkInfo.path}?id=${id}` })).toBe('null')
  sandbox.reset()
  sandbox.stop()
})

test('the identity card and the bank card that `npm start` prints are accepted by the forms of the app', () => {
  expect([findIdNumberFault(ID_NUMBER), isBankCard(BANK_CARD)]).toEqual(['', true])
})
