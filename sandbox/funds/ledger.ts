// The money of a shop. All pages about this money are made from one list of movements, each of which adds, takes, freezes or releases an
// amount. The amounts are in fen.
import { chunk } from 'es-toolkit'
import * as calls from '@/api/funds'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPage, Refusal, matchesSearch } from '../answers'
import { catalogue } from '../shopping/catalogue'
import { callsPaidFromPlatformCard } from '../consult/consultHistory'
import { orderData, type StoredOrder as Order } from '../orders/orders'
import { payoutAccountsOf, formatPayoutAccountName, payoutData } from './payout'
import { withdrawShopCommissions } from '../partners/activities'
import { commissions } from '../partners/commissions'
import { totalAmountsOf, statementsOf, type Statement } from './settlements'
import { createPlatformOrder } from '../orders/platformOrder'
import { toFen } from '../shopping/products'
import {
  answerShopMemberRequest,
  answerShopOwnerRequest,
  answerShopMemberPageRequest,
  workplaceOf,
} from '../shop/workplaces'
import { createSandboxData } from '../sandboxData'
import { ago, createdBetween, newestFirst, now } from '../clock'

/** The three accounts of a shop: 0 for the income from services, 1 for the income from goods, 3 for the shop's deposit (保证金). */
type Purse = 0 | 1 | 3
/** The kind of a movement of money: 0 received, 1 spent, 2 frozen, 3 released, 4 withdrawn. */
type Kind = 0 | 1 | 2 | 3 | 4
interface Movement {
  purse: Purse
  kind: Kind
  fen: number
  /**
   * The kind of record to which the movement of money belongs: 0 an order, 1 a statement, 2 a withdrawal, 3 a phone call. `no` is the
   * number of that record.
   */
  noType: 0 | 1 | 2 | 3
  no: string
  title: string
  createTime: string
  remark?: string
}
/**
 * Returns a function that creates entries of the ledger (`Movement`). All of them belong to the same order, statement, withdrawal or phone
 * call.
 */
const movementsFor =
  (purse: Purse, noType: Movement['noType'], no: string) =>
  (kind: Kind, fen: number, title: string, createTime: string, remark?: string): Movement => {
    return { purse, kind, fen, noType, no, title, createTime, remark }
  }
interface Application {
  no: string
  storeId: Id
  userId: Id
  businessType: Purse
  fen: number
  /** The state of a withdrawal: 0 waiting, 1 paid out, 2 refused. */
  status: 0 | 1 | 2
  remark?: string
  card: calls.PayoutCard
  createTime: string
}
const MINIMUM = 10
const KINDS = ['收入', '支出', '冻结', '解冻', '提现']
const STATES = ['审核中', '已打款', '已拒绝']
const TITLES = ['虚拟服务资金提现', '实物服务资金提现', '佣金提现', '保证金提现']
const taxOf = (amount: number) => Math.round(amount / 100)
const numberOf = (userId: Id, place: number) => `TX2026${userId}${String(place).padStart(4, '0')}`

const alipay: calls.PayoutCard = { id: 601, type: 1, isDefault: 0, userName: '', alipayAccount: '13800000003' }
/**
 * The sample withdrawals of a shop. Each one withdraws the income of two statements. The income of the two latest statements hasn't been
 * withdrawn yet.
 */
function sampleWithdrawals(storeId: Id, userId: Id) {
  const services = statementsOf(storeId).filter(({ goods }) => !goods)
  const pairs = chunk(services, 2).slice(1)
  return pairs.map((pair, place): Application => {
    const { sellerReceivableStatementAmount: income } = totalAmountsOf(pair.flatMap(({ orders }) => orders))
    const isRefused = place % 6 === 3
    return {
      businessType: 0,
      fen: Math.floor(income / 1000) * 1000,
      createTime: pair[0]!.createTime,
      storeId,
      userId,
      no: numberOf(userId, pairs.length - place),
      status: isRefused ? 2 : place ? 1 : 0,
      remark: isRefused ? '收款账户与实名信息不一致，请核对后重新申请' : undefined,
      card: place % 3 ? alipay : { ...alipay, type: 2, unitName: '招商银行' },
    }
  })
}
/** The sample payments of a shop for its deposit, and a dispute during which a part of the deposit was frozen. */
function sampleDeposits(storeId: Id) {
  const dispute = movementsFor(3, 0, `BZ${storeId}88`)
  return [
    dispute(3, 20000, '售后保障', ago(3), '纠纷已处理'),
    dispute(2, 20000, '售后保障', ago(6), '纠纷处理中'),
    ...[9, 64, 131, 205, 288].map((days, place) =>
      movementsFor(3, 0, `BZ${storeId}0${5 - place}`)(0, 50000, '保证金充值', ago(days), '微信支付'),
    ),
  ]
}
export const shopLedger = createSandboxData<{ deposits: Record<Id, Movement[]>; applications: Application[] }>(() => ({
  deposits: Object.fromEntries(catalogue.shops.map(({ storeId }) => [storeId, sampleDeposits(storeId)])),
  applications: catalogue.shops.flatMap(({ storeId, userId }) => sampleWithdrawals(storeId, userId)),
}))

// --- the movements of money for orders, statements and withdrawals ---
/**
 * The money for an order is frozen when the buyer pays. It is released when the order is completed, and goes back to the buyer after a
 * refund.
 */
function orderMovements(order: Order) {
  const { orderNo, payPrice, orderStatus, orderProperty, createTime, movedTime = createTime, cardRefund } = order
  const move = movementsFor(orderProperty === 2 ? 1 : 0, 0, orderNo)
  const amount = toFen(payPrice)
  const paid = move(2, amount, '订单付款', createTime, '订单完成后结算')
  if (orderStatus === 230)
    return [
      ...(cardRefund ? [move(1, cardRefund.fen, '咨询卡退款', cardRefund.time, '已退还客户')] : []),
      move(3, amount, '订单完成', movedTime, '货款已结算'),
      paid,
    ]
  if (orderStatus !== 310) return [paid]
  return [
    move(1, amount, '订单退款', movedTime, '已退还买家'),
    move(3, amount, '退款解冻', movedTime, '买家退款'),
    paid,
  ]
}
/** The commission for a shop that has sold a product of another shop. */
const carrierCommission = ({ orderNo, productCommissionAmountTotal, createTime, movedTime = createTime }: Order) =>
  movementsFor(0, 0, orderNo)(0, toFen(productCommissionAmountTotal ?? 0), '带货佣金', movedTime, '他店商品')
function statementMovements({ no, createTime, goods, orders }: Statement) {
  const { payPrice, sellerReceivableStatementAmount: left } = totalAmountsOf(orders)
  const move = movementsFor(goods ? 1 : 0, 1, no)
  return payPrice === left ? [] : [move(1, payPrice - left, '订单结算', createTime, '商品佣金与店员提成')]
}
function withdrawalMovements({ businessType, no, fen, status, card, createTime, remark }: Application) {
  const move = movementsFor(businessType, 2, no)
  const target = ['微信', '支付宝'][card.type] ?? card.unitName
  const taken = move(businessType === 3 ? 1 : 4, fen, TITLES[businessType]!, createTime, `提现至${target}`)
  return status === 2 ? [move(0, fen, '提现退回', createTime, remark), taken] : [taken]
}
function movementsOf(storeId: Id) {
  const isOfShop = (row: { storeId: Id }) => sameId(row.storeId, storeId)
  return newestFirst([
    ...statementsOf(storeId).flatMap(statementMovements),
    ...orderData.orders.filter(order => isOfShop(order) && order.orderStatus >= 200).flatMap(orderMovements),
    ...orderData.orders
      .filter(order => order.orderStatus === 230 && sameId(order.carrierId, storeId))
      .map(carrierCommission),
    ...callsPaidFromPlatformCard(storeId).map(({ id, at, income }) =>
      movementsFor(0, 3, `HD${id}`)(0, income, '咨询通话', at, '通话费用已结算'),
    ),
    ...shopLedger.applications.filter(isOfShop).flatMap(withdrawalMovements),
    ...(shopLedger.deposits[storeId] ?? []),
  ])
}

const sum = (movements: Movement[], signs: Partial<Record<Kind, 1 | -1>>) =>
  movements.reduce((total, movement) => total + (signs[movement.kind] ?? 0) * movement.fen, 0)
/** Returns how much of a shop's money can be withdrawn (`usable`) and how much is frozen, in fen. */
export function shopBalanceOf(storeId: Id, purse: Purse) {
  const movements = movementsOf(storeId).filter(movement => movement.purse === purse)
  const usable = sum(movements, purse === 3 ? { 0: 1, 1: -1, 2: -1, 3: 1 } : { 0: 1, 1: -1, 3: 1, 4: -1 })
  return { usable, frozen: sum(movements, { 2: 1, 3: -1 }) }
}

const storeOf = ({ userId }: Account) => workplaceOf(userId)?.storeId
answerShopMemberRequest(calls.getStoreFinanceById, ({ storeId }) => {
  const [services, goods] = [shopBalanceOf(storeId, 0), shopBalanceOf(storeId, 1)]
  return {
    storeId,
    amountTotal: (services.usable + services.frozen + goods.usable + goods.frozen) / 100,
    virtualUsableAmount: services.usable / 100,
    virtualUnusableAmount: services.frozen / 100,
    physicalUsableAmount: goods.usable / 100,
    physicalUnusableAmount: goods.frozen / 100,
    minAccount: MINIMUM,
  }
})
answer(calls.getStoreOtherInfo, (_, { user }) => {
  const storeId = storeOf(user)
  return {
    marginAmount: storeId ? shopBalanceOf(storeId, 3).usable / 100 : 0,
    bankNameAndTailNumber: formatPayoutAccountName(payoutAccountsOf(user.userId).find(({ isDefault }) => isDefault)),
  }
})

// --- withdrawals of a shop's money ---
answer(calls.usableAmountCashOut, ({ storeId, amount, cardId, businessType }, { user }) => {
  const refuse = (reason: string) => new Refusal(4020, reason, reason)
  const shop = workplaceOf(user.userId)
  const card = payoutAccountsOf(user.userId).find(({ id }) => sameId(id, cardId))
  if (businessType !== 2 && (!shop?.shopkeeper || !sameId(shop.storeId, storeId))) return refuse('仅店主可以提现')
  if (!card) return refuse('收款账户不存在')
  if (!/^\d*(\.\d{1,2})?$/.test(String(amount)) || toFen(amount) <= 0) return refuse('提现金额有误')
  if (businessType < 2 && !payoutData.signed.has(String(user.userId))) return refuse('请先完成灵工签约')
  if (businessType === 2)
    return withdrawShopCommissions(user.userId, toFen(amount), card) ? null : refuse('可提现金额不足')
  if (toFen(amount) > shopBalanceOf(shop!.storeId, businessType).usable) return refuse('可提现金额不足')
  shopLedger.applications.unshift({
    no: numberOf(user.userId, shopLedger.applications.length + 1),
    storeId: shop!.storeId,
    userId: user.userId,
    businessType,
    fen: toFen(amount),
    status: 0,
    card,
    createTime: now(),
  })
})

/** Returns the withdrawals of commissions. They are stored with the partner programme and belong to no shop. */
const ofCommissions = () =>
  commissions.withdrawals.map(({ businessNo, sum, orderStatus, auditRejectReason, ...withdrawal }) => ({
    ...withdrawal,
    no: businessNo,
    storeId: null,
    businessType: 2 as const,
    fen: toFen(sum),
    status: orderStatus,
    remark: auditRejectReason,
  }))
const PERIODS = { 0: 30, 1: 183, 2: 365 }
const within = (dayType?: '' | 0 | 1 | 2) => createdBetween(dayType || dayType === 0 ? ago(PERIODS[dayType]) : '')
answerPage(calls.pageWithdrawCashStore, ({ storeId, dayType, withdrawCashNo, status }, { user }) =>
  newestFirst([...shopLedger.applications, ...ofCommissions()])
    .filter(
      application =>
        sameId(application.userId, user.userId) &&
        (!storeId || sameId(application.storeId, storeId)) &&
        matchesSearch(withdrawCashNo, application.no) &&
        (status === undefined || application.status === status),
    )
    .filter(within(dayType))
    .map(({ no, fen, status, remark, businessType, createTime, card }, place) => ({
      id: place + 1,
      withdrawCashNo: no,
      amount: fen / 100,
      taxFee: taxOf(fen) / 100,
      status,
      statusText: STATES[status]!,
      remark,
      businessTypeText: TITLES[businessType]!,
      createTime,
      type: card.type,
      alipayAccount: card.alipayAccount,
      unitName: card.unitName,
    })),
)

// --- the list of a shop's movements of money ---
const options = (texts: string[]) => texts.map((value, key) => ({ id: key + 1, key, value }))
answer(calls.getQueryAccountDetailFields, () => ({
  transactionTypelist: options(KINDS),
  typeList: options(['虚拟资金', '实物资金']),
}))
answerShopMemberPageRequest(calls.getFinanceAccountDetail, ({ storeId }, { beginDay, endDay, transactionType, type }) =>
  movementsOf(storeId)
    .filter(
      ({ purse, kind }) =>
        purse !== 3 &&
        (type === '' || sameId(purse, type)) &&
        (transactionType === '' || sameId(kind, transactionType)),
    )
    .filter(createdBetween(beginDay, endDay))
    .map(({ no, noType, kind, purse, title, fen, remark, createTime }) => ({
      businessNo: no,
      businessNoType: noType,
      storeId,
      transactionType: kind,
      transactionTypeText: KINDS[kind]!,
      typeText: purse ? '实物资金' : '虚拟资金',
      businessTypeText: title,
      transactionAmount: fen / 100,
      ...(kind === 4 && { taxFee: taxOf(fen) / 100, sellerActualReceiverAmount: (fen - taxOf(fen)) / 100 }),
      remark,
      createTime,
    })),
)

// --- the deposit of a shop ---
answerShopOwnerRequest(calls.payEnsureMoney, ({ storeId }, { payEnsureMoney: amount, quantity }, user) => {
  const deliver = () => {
    const paid = movementsFor(3, 0, order.orderNo)(0, toFen(amount) * quantity, '保证金充值', now(), '微信支付')
    if (!shopLedger.deposits[storeId]) user.credit += 40
    ;(shopLedger.deposits[storeId] ??= []).unshift(paid)
  }
  const order = createPlatformOrder(user.userId, '店铺履约保证金', amount, quantity, { deliver })
  return order.orderId
})
const depositMovements = (storeId?: Id) => (storeId ? movementsOf(storeId).filter(({ purse }) => purse === 3) : [])
answerPage(calls.pageUserMarginFundDetail, (_, { user }) =>
  depositMovements(storeOf(user)).map(({ no: orderNo, fen, kind: transactionType, createTime, remark }) => {
    return { orderNo, amount: fen / 100, transactionType, createTime, remark }
  }),
)
answerPage(calls.pageUserFundDetail, ({ dayType }, { user }) =>
  depositMovements(storeOf(user))
    .filter(({ kind, noType }) => kind === 0 && noType === 0)
    .filter(within(dayType))
    .map(({ title: businessType, fen, createTime, no: businessNo }) => {
      return { businessType, amount: fen / 100, createTime, businessNo }
    }),
)
