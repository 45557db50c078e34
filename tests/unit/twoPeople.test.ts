import { beforeEach, expect, test } from 'vitest'
import { oauthTokenCall } from '@/api/account/login'
import { userInfoLogOff } from '@/api/account/user'
import { orderPayment, queryMyStore } from '@/api/basics'
import { getCardInfo, updateCardInfo } from '@/api/card'
import { downloadDocx } from '@/api/calls/recording'
import { batchRetBalance, consultancyEdit, consultancyOffSale, pageConsultService, retBalance } from '@/api/consult'
import type { Endpoint } from '@/api/endpoint'
import { getStoreFinanceById, getUserBankCardInfo, unbindUserBankCard, usableAmountCashOut } from '@/api/funds'
import {
  addWt,
  aiAnswerMulti,
  answersList,
  deleteMyBigQuestion,
  deleteWt,
  getQuestionList,
  getQuestionsMaterial,
  myAnswersQuestionList,
  queryAiAnswerMulti,
  saveDa,
} from '@/api/essays/essay'
import { saveTimu } from '@/api/essays/questions'
import {
  confirmDelivery,
  editPrice,
  jobEdit,
  jobList,
  orderStoreRefund,
  pageOrderList,
  update as updateJob,
} from '@/api/jobs'
import { chatMsgSend } from '@/api/messages/message'
import { historyListInvoiceDetail } from '@/api/orders/invoices'
import {
  cancelOrderById,
  findRecommendCards,
  myOrderDetail,
  orderRefund,
  userApplyForInvoicing,
} from '@/api/orders/order'
import { deleteShoppingCart } from '@/api/partners/members'
import { auditCity, updateMyCityList } from '@/api/partners/programme'
import { cityApplication, uploadingImg } from '@/api/partners/statistics'
import { storeAccountManageV2 } from '@/api/shop/members'
import { fastOpenStoreAddOrder } from '@/api/shop/opening'
import {
  deleteShop,
  edit,
  getProductsPrices,
  offSale,
  type ProductEditRecord,
  saveProductsPrices,
  productsSkus,
  productsSpecifications,
} from '@/api/shop/product'
import { getOrderQueryList, userGeneralSituation } from '@/api/shop/report'
import { mount, oneClickWorksMounting, pageStoreUniverse, worksManagementPage, worksUnShare } from '@/api/shop/showroom'
import {
  addStoreAccountV2,
  modifyStoreInfo,
  pageOrderListByUserId,
  pageStoreAccountV2,
  queryStoreInfo,
  shopOrderDetail,
  StoreStatus,
  storeTransferred,
  storeUpperRenew,
} from '@/api/shop/shop'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import { productAddSmOrder } from '@/api/shopping/shopping'
import {
  createOneClickAuthoringPaint,
  createUserPaintingWorks,
  foundPaintingInfantOrder,
  minePaintPageList,
  pointsPay,
  publishWork,
} from '@/api/studio/painting'
import * as team from '@/api/team'
import { deleteUrl, originalWorksDetail } from '@/api/works/works'
import { findListingProblem } from '@/areas/shop/products/productForm/listingProblem'
import { productToListing } from '@/areas/shop/products/productForm/listingRecords'
import { getInitialOptions, findSkuByOptions } from '@/components/shopping/skuChoice'
import { accountStore, SMS_CODE, userOf, type Account } from '../../sandbox/accounts'
import { findAnswer, endpointKey, Refusal, RawAnswer } from '../../sandbox/answers'
import { minuteCards } from '../../sandbox/consult/consultCards'
import { cardsWithBalance } from '../../sandbox/consult/consultRefunds'
import { storedFiles } from '../../sandbox/files'
import { notices } from '../../sandbox/messages/notices'
import { shopDisk } from '../../sandbox/team/shopFiles'
import { paymentConfirmationEndpoint } from '../../sandbox/orders/cashier'
import { invoices } from '../../sandbox/orders/invoices'
import { orderOf, moveOrderToState, orderData, type StoredOrder } from '../../sandbox/orders/orders'
import { ordersAwaitingBankTransfer } from '../../sandbox/orders/platformOrder'
import { commissionsOf } from '../../sandbox/partners/commissions'
import { partnerRequests } from '../../sandbox/partners/marketing'
import { partnerProgramme } from '../../sandbox/partners/members'
import { shopBalanceOf, shopLedger } from '../../sandbox/funds/ledger'
import { payoutData } from '../../sandbox/funds/payout'
import { closePosition, positionOf, positions } from '../../sandbox/jobs/positions'
import { backgroundJobs } from '../../sandbox/backgroundJobs'
import { listings } from '../../sandbox/shop/listings'
import { workplaceOf } from '../../sandbox/shop/workplaces'
import { catalogue, personOf, shopOf } from '../../sandbox/shopping/catalogue'
import { orderQuoteOf, shareIdOf } from '../../sandbox/shopping/products'
import { runStaffDuties } from '../../sandbox/staff'
import { tasks } from '../../sandbox/team/tasks'
import { teams } from '../../sandbox/team/team'
import { originalWorks } from '../../sandbox/works/originals'
import { countPrepaidAiTexts } from '../../sandbox/writing/toolUses'
import { reset } from '../../sandbox/sandboxData'
import '../../sandbox/subjects'

beforeEach(() => reset())

const call = (user: Account, { method, path }: Pick<Endpoint<never, unknown>, 'method' | 'path'>, body: object = {}) =>
  findAnswer(endpointKey(method, path)).entry!.give(body as never, { user, token: '', origin: '' })
const as =
  (userId: number) =>
  <Body, Data>(endpoint: Endpoint<Body, Data>, body: object = {}) =>
    call(userOf(userId)!, endpoint, body) as Data
const [buyer, owner, stranger, partner, promoter, member] = [1002, 1003, 1004, 1005, 1007, 1301].map(as) as [
  ReturnType<typeof as>,
  ReturnType<typeof as>,
  ReturnType<typeof as>,
  ReturnType<typeof as>,
  ReturnType<typeof as>,
  ReturnType<typeof as>,
]
const page = { page: 1, limit: 99, keyword: '' }
/** The buyer orders one piece and pays for it. `meanwhile` runs between the order and the payment. */
function buy(skuId: number, more: object = {}, meanwhile = () => {}) {
  const { orderId } = buyer(productAddSmOrder, { skuId, quantity: 1, ...more })
  meanwhile()
  buyer(paymentConfirmationEndpoint, { prepayid: String(orderId) })
  return orderOf(orderId)!
}

/** Whether an answer contains no data for the user: it is a refusal, or empty. */
const isNothing = (answer: unknown): boolean =>
  answer instanceof Refusal || !answer || (typeof answer === 'object' && Object.values(answer).every(isNothing))

test('the owner of another shop can neither read nor change anything in this shop, and a buyer cannot act as its seller', () => {
  const shopOwner = { userId: 1003 }
  const product = { productId: [511], ...shopOwner }
  const calls: [Endpoint<never, unknown>, object][] = [
    [myOrderDetail, { orderId: 9001 }],
    [shopOrderDetail, { orderId: 9001 }],
    [cancelOrderById, { orderId: 9001 }],
    [editPrice, { orderId: 9001, skuPrice: 1 }],
    [confirmDelivery, { orderId: 9002 }],
    [orderStoreRefund, { orderId: 9007, action: true }],
    [pageOrderListByUserId, { ...page, ...shopOwner }],
    [userGeneralSituation, shopOwner],
    [historyListInvoiceDetail, { id: 601 }],
    [edit, { productId: 511 }],
    [offSale, product],
    [deleteShop, { ...product, productId: [792] }],
    [getProductsPrices, product],
    [saveProductsPrices, { ...shopOwner, productsPrices: [{ productId: 511 }] }],
    [getOrderQueryList, { ...page, id: 507 + 4 }],
    [jobEdit, { productId: 605 }],
    [team.openFile, { id: 8021 }],
    [team.delFiles, { ids: 8021 }],
    [team.addCatalogue, { id: 8002, parentId: 0, filename: '我的' }],
    [team.selectPermissionsByDiskId, { diskId: 8002 }],
    [team.workbenchTaskInfo, { id: 7001 }],
    [team.getWorkbenchTaskByIds, { ...page, taskIds: '7001' }],
    [team.sonWorkbenchTaskInfo, { pid: 7001 }],
    [team.getPerformanceListByTaskId, { taskId: 7007 }],
    [team.workbenchOperateRecord, { ...page, taskId: 7001 }],
    [team.deleteWorkTask, { id: 7001 }],
    [team.deleteLeader, { id: 2 }],
    [getUserBankCardInfo, { id: 602 }],
    [unbindUserBankCard, { id: 602 }],
    [updateCardInfo, { id: 9003, name: '别人' }],
    [consultancyEdit, { productId: 601003 }],
    [downloadDocx, { saveType: 'original', taskId: 'design' }],
    [deleteUrl, { fileUrl: 'http://shop/oss/uploads/1003/a.png' }],
  ]
  storedFiles.set('uploads/1003/a.png', { type: '', bytes: '' })
  const records = () =>
    JSON.stringify([
      ...[orderData, shopDisk, tasks, listings, positions, payoutData, invoices, teams.of[301], catalogue.services],
      [...storedFiles.keys()],
    ])
  const before = records()
  for (const [endpoint, body] of calls) expect(isNothing(stranger(endpoint, body)), endpoint.path).toBe(true)
  for (const [endpoint, body] of calls.slice(3, 6)) expect(buyer(endpoint, body)).toBeInstanceOf(Refusal)
  expect(records()).toBe(before)
})

test('the owner of a shop can change the greeting on a member’s card, and can save each product that is on sale', () => {
  expect(owner(updateCardInfo, { id: 9301, welcomeText: '欢迎联系陈律师' })).toBeNull()
  expect(member(getCardInfo, {})).toMatchObject({ userId: 1301, welcomeText: '欢迎联系陈律师' })
  expect(member(updateCardInfo, { id: 9003, welcomeText: '' })).toBeInstanceOf(Refusal)

  const problems = catalogue.services.map(({ productId, storeId }) => {
    const seller = { ...userOf(1003)!, userId: shopOf(storeId)!.userId }
    const record = call(seller, edit, { productId }) as ProductEditRecord
    return findListingProblem(productToListing(record), { owner: false })
  })
  expect(problems.filter(Boolean)).toEqual([])
})

test('a deleted account stays as a record: nobody gets its id, and its open orders and applications cause no errors', () => {
  const register = (mobile: string) => {
    call(userOf(1001)!, oauthTokenCall, { grant_type: 'sms_code', mobile, code: SMS_CODE })
    return accountStore.users.find(user => user.mobile === mobile)!
  }
  const [first, second] = ['19900000001', '19900000002'].map(register)
  partner(cityApplication, { district: [{ text: '浙江省-嘉兴市', value: '330000-330400' }] })
  expect(stranger(userInfoLogOff)).toBeInstanceOf(Refusal) // this professional can't delete his account, because his customers still have minutes that they have paid for
  stranger(batchRetBalance)
  for (const user of [first!, userOf(1005)!, userOf(1002)!, userOf(1004)!, userOf(1301)!]) call(user, userInfoLogOff)
  expect(owner(pageStoreAccountV2, page).data.map(({ userId }) => userId)).not.toContain(1301)
  expect(owner(pageConsultService, page).data.map(({ userId }) => userId)).not.toContain(1004)
  expect(owner(findRecommendCards).map(({ userId }) => userId)).not.toContain(1004)
  expect(owner(productAddSmOrder, { skuId: 5070, quantity: 1 })).toMatchObject({ message: '商品已下架' })
  expect(owner(chatMsgSend, { toUserId: 1004, contentType: 1, message: '在吗' })).toMatchObject({
    data: '对方账号不存在',
  })
  expect(register('19900000003').userId).not.toBe(second!.userId)
  expect(call(userOf(1001)!, oauthTokenCall, { grant_type: 'u_verify' })).toBeInstanceOf(RawAnswer) // the phone of a deleted account can log in again, with a new account
  runStaffDuties()
  runStaffDuties() // completes the orders that the shops have just delivered
  const open = ({ userId, orderStatus }: StoredOrder) => userId === 1002 && [100, 210, 220].includes(orderStatus)
  expect(orderData.orders.filter(open)).toEqual([]) // All orders are completed, so the shops have received their money.
})

test('a user cannot pay for something that is no longer available, and gets nothing before he has paid', () => {
  const upgrade = (productSpecificationId: number) => owner(storeUpperRenew, { productSpecificationId }).orderId
  const pay = (orderId: unknown) => {
    const paymentRequest = owner(orderPayment, { orderId, wayCode: 'WX_NATIVE' })
    owner(paymentConfirmationEndpoint, { prepayid: String(orderId) })
    return paymentRequest instanceof Refusal
  }
  const edition = () => workplaceOf(1003)!.shop.storeVersion

  buyer(cancelOrderById, { orderId: 9001 })
  expect([pay(9001), orderOf(9001)!.orderStatus]).toEqual([true, 110])

  // The shop already has an open order that is paid by bank transfer. With a second one, nobody could tell which of them a transfer pays.
  const transfer = ordersAwaitingBankTransfer()[0]!.orderId
  const second = owner(storeUpperRenew, { productSpecificationId: 73, publicTransfer: true })
  expect(second).toMatchObject({ code: 6000, data: { orderId: transfer } })
  owner(cancelOrderById, { orderId: transfer })
  const [late, best] = [upgrade(73), upgrade(74)]
  expect([pay(best), pay(late), edition(), orderOf(late)!.orderStatus]).toEqual([false, true, 4, 110])

  reset()
  runStaffDuties()
  expect([edition(), orderOf(transfer)!.orderStatus]).toEqual([2, 100])
  owner(storeTransferred, { storeId: 301 })
  runStaffDuties()
  expect([edition(), orderOf(transfer)!.orderStatus]).toEqual([4, 230])

  const baby = buyer(wordsAndMember, { skuId: 961, quantity: 1 })
  buyer(foundPaintingInfantOrder, { orderId: baby, type: 2, actualPaymentAmount: 0.01, coverType: 1 })
  expect(orderOf(baby as number)!.payPrice).toBe(19.9)

  // A partner can't buy a district that he already has, nor a district of a city that another partner has, nor a city in which another
  // partner has a district.
  for (const value of ['330000-330100-330103', '320000-320100-320102', '440000-440300']) {
    const district = [{ text: '杭州市', value }]
    expect(partner(wordsAndMember, { skuId: 7701, quantity: 1, district })).toBeInstanceOf(Refusal)
    expect(partner(cityApplication, { district })).toBeInstanceOf(Refusal)
  }
  const another = [{ district: [{ text: '南京市', value: '320000-320100' }] }]
  expect(partner(updateMyCityList, another)).toBeInstanceOf(Refusal)
  expect(partner(wordsAndMember, { skuId: 903, quantity: 1 })).toBeInstanceOf(Refusal)
  expect(owner(wordsAndMember, { skuId: 74, quantity: 0 })).toBeInstanceOf(Refusal)

  const fee = buyer(productAddSmOrder, { skuId: 6050, quantity: 1 })
  closePosition(605, 301)
  expect(pay(fee.orderId)).toBe(true)

  const minutes = { skuId: 6010031, quantity: 1 }
  const { orderId } = buyer(productAddSmOrder, minutes)
  owner(batchRetBalance)
  owner(consultancyOffSale, { productId: 601003 })
  expect([pay(orderId), buyer(productAddSmOrder, minutes) instanceof Refusal]).toEqual([true, true])
})

test('minutes are refunded only while the shop has enough money', () => {
  const { usable } = shopBalanceOf(301, 0)
  const cardId = cardsWithBalance(1003)[0]!.id
  const withdrawal = { storeId: 301, amount: usable / 100, cardId: 603, businessType: 0 } as const
  expect(owner(usableAmountCashOut, withdrawal)).toBeNull()
  expect(buyer(retBalance, { userId: 1002, cardId })).toBeInstanceOf(Refusal)
  expect(owner(batchRetBalance)).toBeInstanceOf(Refusal)
  expect([shopBalanceOf(301, 0).usable, cardsWithBalance(1003).length]).toEqual([0, 1])
  shopLedger.applications[0]!.status = 2
  expect(owner(batchRetBalance)).toBeNull()
  expect([shopBalanceOf(301, 0).usable < usable, cardsWithBalance(1003)]).toEqual([true, []])
})

test('minutes are refunded by the shop that has sold them; what a professional has earned without a shop moves to the shop that he opens', () => {
  const halfHourOf = (professional: number) => (600000 + professional) * 10 + 1
  buy(halfHourOf(1201)) // a partner gets a commission for this order, and returns it after the refund
  const { id: cardId } = minuteCards.cards.find(({ holder, professional }) => holder === 1002 && professional === 1201)!
  expect(buyer(retBalance, { userId: 1002, cardId })).toBeNull()

  owner(addStoreAccountV2, { userId: 1005, userName: '欧阳若曦' })
  expect(buy(halfHourOf(1005)).storeId).toBe(301)
  owner(storeAccountManageV2, { operType: 5, userIds: [1005] })
  buy(halfHourOf(1005))
  partner(fastOpenStoreAddOrder, { storeName: '若曦', productSpecificationId: 81 })
  const funds = () => partner(getStoreFinanceById).amountTotal
  expect(funds()).toBeGreaterThan(0)
  expect([partner(batchRetBalance), cardsWithBalance(1005), funds()]).toEqual([null, [], 0])
})

test('a sale pays commissions to those who have recommended the product, even if they leave the shop or remove it from their cart', () => {
  const { usable } = shopBalanceOf(301, 0)
  const carried = buy(5070, { userProductShareId: shareIdOf(1301, 507) })
  owner(storeAccountManageV2, { operType: 1, userIds: [1301] })
  moveOrderToState(230)(carried)
  expect(shopBalanceOf(301, 0).usable - usable).toBe(6000)

  const { orderNo } = buy(76010, {}, () => partner(deleteShoppingCart, { ids: [7601] }))
  expect(commissionsOf(1005).find(({ businessNo }) => businessNo === orderNo)).toMatchObject({ rate: 15 })
})

test('a suspended or removed member can neither see the orders and the money of the shop nor change its positions', () => {
  const order = orderOf(9002)!
  order.sellerId = 1301
  const position = positionOf(605)!
  position.publisher = 1301
  const readAll = () => [
    member(getStoreFinanceById),
    member(shopOrderDetail, { orderId: 9002 }),
    member(pageOrderList, { ...page, queryStatus: 0 }),
    member(confirmDelivery, { orderId: 9002 }),
    member(jobList, { ...page, status: 1 }),
    member(jobEdit, { productId: 605 }),
  ]
  expect(member(getStoreFinanceById)).toHaveProperty('amountTotal')
  expect(member(shopOrderDetail, { orderId: 9001 })).toMatchObject({ orderId: 9001 }) // a colleague has sold the product of this order
  expect(member(shopOrderDetail, { orderId: 9002 })).toMatchObject({ orderId: 9002 })
  for (const operType of [1, 5]) {
    owner(storeAccountManageV2, { operType, userIds: [1301] })
    expect(readAll().every(isNothing)).toBe(true)
    expect(member(updateJob, { ...position.posting, productId: 605, price: 1 })).toBeInstanceOf(Refusal)
    expect(notices.rows[0]).toMatchObject({ userId: 1301, title: '小店账号' })
    expect(member(queryMyStore)?.storeStatus).toBe(operType === 1 ? StoreStatus.closed : undefined)
  }
  expect(buy(51230).sellerId).toBe(1303) // user 1303 sells this product, but he is suspended: so the next line expects that the owner of the shop gets the notice about the order
  expect(notices.rows[0]).toMatchObject({ userId: 1003, title: '您有新的订单' })
  expect(owner(confirmDelivery, { orderId: 9002 })).toBeNull()
})

test('only the member who has added a work to the shop can hide it, and the work leaves the shop together with him', () => {
  const areShown = () => [
    owner(worksManagementPage, { ...page, tab: 0, content: '' }).data.some(({ id }) => id === 1720),
    owner(pageStoreUniverse, { ...page, type: 3 }).data.some(({ id }) => id === 3103),
  ]
  owner(oneClickWorksMounting, { id: 1720 })
  owner(mount, { universeId: 3103 })
  expect(owner(worksUnShare, { id: 1720 })).toBeInstanceOf(Refusal)
  expect(areShown()).toEqual([true, true])
  owner(storeAccountManageV2, { operType: 5, userIds: [1301] })
  expect(areShown()).toEqual([false, false])
})

test('when the member who has created a task leaves the shop, its owner can approve the task', () => {
  const approve = () => owner(team.taskApproval, { taskId: 7011, userPerformanceList: [] })
  expect(approve()).toBeInstanceOf(Refusal)
  owner(storeAccountManageV2, { operType: 5, userIds: [1301] })
  expect(owner(team.workbenchTaskInfo, { id: 7011 })).toMatchObject({ createUserId: 1003, createUserName: '陈嘉树' })
  expect(approve()).toBeNull()
})

test('when an author corrects a set of questions, the questions and answers that readers have added stay', () => {
  const id = 4400
  const qid = buyer(addWt, { id, question: '我的问题' })
  buyer(saveDa, { aid: '', answers: '我的答案', answersType: 0, qid })
  const { question, material, questions } = owner(getQuestionsMaterial, { id })
  owner(saveTimu, {
    id,
    questionMain: `${question}（修订）`,
    share: 1,
    material: material!.map(({ id: mid, material: content }) => ({ mid, content })),
    question: questions!.map(({ id: qid, question: content }) => ({ qid, content })),
  })
  expect(buyer(getQuestionsMaterial, { id }).questions!.map(one => one.id)).toContain(qid)
  expect(buyer(myAnswersQuestionList, page).data.map(one => one.id)).toContain(id)
})

test('a deleted question stays for users who have answered it; a question that a reader shares is there for all', () => {
  const id = 4400
  const read = (user: typeof buyer) => user(getQuestionsMaterial, { id }).questions!.map(one => one.id)
  const [first, second] = read(buyer)
  buyer(saveDa, { aid: '', answers: '我的答案', answersType: 0, qid: first })
  owner(deleteWt, { id: first })
  const shared = buyer(addWt, { id, question: '大家的问题', share: 1 })
  expect([buyer, owner, stranger].map(read)).toEqual([
    [first, second, shared],
    [second, shared],
    [second, shared],
  ])
  expect(buyer(answersList, { ...page, qid: id }).data).toHaveLength(1)
  expect(buyer(saveDa, { aid: '', answers: '改过', answersType: 0, qid: first })).toBeInstanceOf(Refusal)
})

test('a deleted set of questions stays for users who have answered it, but takes no new answers', () => {
  const id = 4400
  backgroundJobs.rounds = 0
  const order = buyer(getQuestionsMaterial, { id }).questions!.map(one => ({ qid: one.id }))
  const ids = buyer(aiAnswerMulti, order)!.map(one => 'answerId' in one && one.answerId)
  const generatedAnswers = buyer(queryAiAnswerMulti, { ids: ids.join() })!.map(({ answers }) => answers)
  expect(new Set(generatedAnswers).size).toBe(2) // each question has an answer of its own
  const uses = countPrepaidAiTexts(0, 1002)

  expect(owner(deleteMyBigQuestion, { id })).toBeNull()
  expect(stranger(getQuestionList, { page: 1, type: 4, examType: 1 }).records.map(one => one.id)).not.toContain(id)
  expect(stranger(getQuestionsMaterial, { id })).toMatchObject({ message: '该题已删除' })
  expect(buyer(myAnswersQuestionList, page).data.map(one => one.id)).toContain(id)
  expect(buyer(getQuestionsMaterial, { id }).questions).toHaveLength(2)
  expect(buyer(answersList, { ...page, qid: id }).data).toHaveLength(2)
  for (const refused of [buyer(saveDa, { aid: '', answers: '我的答案', ...order[0] }), buyer(aiAnswerMulti, order)])
    expect(refused).toMatchObject({ message: '该题已删除' })
  expect(countPrepaidAiTexts(0, 1002)).toBe(uses)
})

test('a copy of a published painting is made with the settings that its author has chosen', () => {
  const order = { sceneSubjectId: 11, pictureSize: '16:9', styleId: '402', modelSubjectId: 302 }
  const { id } = buyer(createUserPaintingWorks, order)
  buyer(publishWork, { id, description: '远山', topic: '', status: 1 })
  const { orderId } = owner(createOneClickAuthoringPaint, { id: originalWorks.rows[0]!.id })
  owner(pointsPay, { orderId })
  runStaffDuties()
  expect(owner(minePaintPageList, page).data[0]).toMatchObject(order)
})

test('a shop that is opened with one form contains what the user has typed and nothing else, and the owner is shown with his real name', () => {
  const consultancyAddDTO = { categoryId: 51, categoryName: '法律咨询', price: 7, businessDays: [] }
  const about = { mobile: '13811112222', briefIntroduction: '十年经验', professionInfo: [{ content: '插画' }] }
  Object.assign(userOf(1001)!, { authenticationStatus: 1, realName: '苏晚舟' })
  const newcomer = as(1001)
  newcomer(fastOpenStoreAddOrder, { ...about, consultancyAddDTO, storeName: '晚舟', productSpecificationId: 81 })
  const card = { ...about, email: '', detailAddress: '' }
  expect(personOf(1001)).toMatchObject({ perMinute: 7, labels: ['插画'], card })
  expect(userOf(1001)!.nickName).toBe('苏晚舟')
})

test('an order is refunded by the rule that its shop has chosen', () => {
  for (const disputeType of [1, 0]) {
    owner(modifyStoreInfo, { name: '知衡法律服务', headImg: '', disputeType, categoryIds: [11] })
    expect([buy(5010).disputeType, owner(queryStoreInfo).disputeType]).toEqual([disputeType, disputeType])
  }
})

test('a refunded order is removed from its invoice, and each shop has invoices of its own', () => {
  const bought = orderData.orders.filter(
    ({ userId, orderStatus }) => userId === 1002 && [220, 230].includes(orderStatus),
  )
  const orders = bought.filter(order => invoices.applications.every(one => !one.orders.includes(order)))
  const total = orders.reduce((sum, { payPrice }) => sum + payPrice * 100, 0) / 100
  buyer(userApplyForInvoicing, { orderType: 1, orderId: [], orderAmount: total })
  const shops = invoices.applications.map(({ orders }) => new Set(orders.map(({ storeId }) => storeId)).size)
  expect(new Set(shops)).toEqual(new Set([1]))

  const order = orders.find(({ orderStatus, storeId }) => orderStatus === 220 && storeId !== 301)!
  buyer(orderRefund, { orderId: order.orderId, applyRefundAmount: order.payPrice })
  runStaffDuties() // nobody can sign in as the owner of this shop, so the simulated staff accepts the refund for him
  expect(order.orderStatus).toBe(310)
  expect(invoices.applications.some(({ orders }) => orders.includes(order))).toBe(false)
})

test('when two partners pay for the same city by bank transfer, one of them gets it; a refused application costs nothing', () => {
  const district = [{ text: '浙江省-嘉兴市', value: '330000-330400' }]
  for (const [isPaid, state] of [
    [true, 310],
    [false, 110],
  ] as const) {
    const orderId = partner(wordsAndMember, { skuId: 7701, quantity: 1, district })
    const id = [partnerRequests.applications[0]!.id]
    if (isPaid) partner(paymentConfirmationEndpoint, { prepayid: String(orderId) })
    else expect(as(1006)(auditCity, { id, auditResult: 1 })).toBeInstanceOf(Refusal)
    as(1006)(auditCity, { id, auditResult: 2, auditExamine: '' })
    expect([orderOf(orderId)!.orderStatus, partnerRequests.applications[0]!.auditResult]).toEqual([state, 2])
  }
  for (const user of [partner, promoter]) {
    user(cityApplication, { district })
    user(uploadingImg, { id: partnerRequests.applications[0]!.id, imgUrl: 'voucher.png' })
  }
  runStaffDuties()
  const holders = partnerProgramme.cities.filter(({ codes }) => codes === district[0]!.value)
  expect(holders.map(({ userId }) => userId)).toEqual([1007])
})

test('a member who moves to a department where he already works is listed there once; the owner’s position cannot be changed', () => {
  const { id } = teams.of[301]!.memberships.find(({ userId }) => userId === 1301)!
  const move = { groupId: 2, id, positionId: 0 }
  owner(team.batchAddOrUpdateGroupTeam, { groupId: 2, userIds: [1301] })
  expect(owner(team.addOrUpdateGroupTeam, { ...move, userId: 1301 })).toBeNull()
  expect(teams.of[301]!.memberships.filter(({ userId }) => userId === 1301)).toMatchObject([{ groupId: 2 }])
  expect(owner(team.addOrUpdateGroupTeam, { ...move, userId: 1003, positionId: 1 })).toBeInstanceOf(Refusal)
})

test('a hidden work can be read only by its author and the owner of his shop', () => {
  originalWorks.rows.find(({ id }) => id === 1720)!.state = 1
  const readers = (id: number) =>
    [owner, member, stranger].map(user => !(user(originalWorksDetail, { id }) instanceof Refusal))
  expect(readers(1710)).toEqual([true, false, false])
  expect(readers(1720)).toEqual([true, true, false])
})

test('the head of a department can lead another one after he has left the first', () => {
  const { id } = teams.of[301]!.memberships.find(({ userId }) => userId === 1301)!
  const lead = () => owner(team.setGroupLeader, { groupId: 2, userId: 1301 })
  expect(lead()).toBeInstanceOf(Refusal)
  owner(team.removeGroupTeam, { id })
  expect(lead()).toBeNull()
})

test.each([5014, 6000002])('when a user orders the SKU %i again, the same options are chosen', skuId => {
  const product = { productId: Math.floor(skuId / 10) }
  const skus = buyer(productsSkus, product)
  const specifications = buyer(productsSpecifications, product)
  const chosen = getInitialOptions(
    specifications,
    skus.find(sku => sku.skuId === skuId),
  )
  const values = specifications.map(({ options }, place) => options.find(({ id }) => id === chosen[place])!.value)
  expect(findSkuByOptions(skus, values)?.skuId).toBe(skuId)
})

test('the id of a SKU still means the same one after the seller has removed another SKU', () => {
  const service = catalogue.services.find(({ productId }) => productId === 501)!
  const { price } = orderQuoteOf(1002, { skuId: 5012 })!.sku
  service.record!.skus.shift()
  expect([orderQuoteOf(1002, { skuId: 5012 })!.sku.price, orderQuoteOf(1002, { skuId: 5010 })]).toEqual([
    price,
    undefined,
  ])
})
