// a shop's money: one ledger in whole fen, of which funds, flow, applications, statements and bond are views
import dayjs from 'dayjs'
import {
  type PayoutCard,
  PayoutType,
  getFinanceAccountDetail,
  getQueryAccountDetailFields,
  getStoreFinanceById,
  getStoreOtherInfo,
  pageUserFundDetail,
  pageUserMarginFundDetail,
  pageWithdrawCashStore,
  payEnsureMoney,
  usableAmountCashOut,
} from '@/api/funds'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, pageOf, Refusal } from '../answers'
import { catalogue, shopOf } from '../shopping/catalogue'
import { paidCalls } from '../consult/consultHistory'
import { carrierOf, trade } from '../orders/orders'
import { accountsOf, labelOf, payout } from './payout'
import { withdrawShops } from '../partners/activities'
import { commissions } from '../partners/commissions'
import { amountsOf, between, statementsOf } from './settlements'
import { platformOrder } from '../orders/platformOrder'
import { fen } from '../shopping/products'
import { shops } from '../shop/places'
import { world } from '../world'
import { now } from '../clock'

/** 0 funds from services, 1 from goods, 3 the bond. */
type Purse = 0 | 1 | 3
/** 0 in, 1 out, 2 frozen, 3 released, 4 withdrawn. */
type Kind = 0 | 1 | 2 | 3 | 4
interface Movement {
  storeId: Id
  purse: Purse
  kind: Kind
  fen: number
  /** The record behind it: 0 an order, 1 a statement, 2 an application, 3 a call. */
  no: string
  noType: 0 | 1 | 2 | 3
  title: string
  remark?: string
  at: string
}
interface Application {
  no: string
  storeId: Id
  userId: Id
  businessType: Purse
  fen: number
  /** 0 waits, 1 paid out, 2 refused. */
  status: 0 | 1 | 2
  remark?: string
  card: PayoutCard
  at: string
}
const MINIMUM = 10
const KINDS = ['收入', '支出', '冻结', '解冻', '提现']
const STATES = ['审核中', '已打款', '已拒绝']
const TITLES = ['虚拟服务资金提现', '实物服务资金提现', '佣金提现', '保证金提现']
const ago = (days: number) => dayjs().subtract(days, 'day').hour(10).minute(24).second(8).format('YYYY-MM-DD HH:mm:ss')
const taxOf = (amount: number) => Math.round(amount / 100)

/** What a shop has been through: a payment into the bond every nine days, and a withdrawal of half of what had come in. */
function history(storeId: number, userId: number) {
  const movements: Movement[] = []
  const applications: Application[] = []
  const card: PayoutCard = { id: 601, type: 1, isDefault: 0, userName: '', alipayAccount: '13800000003' }
  const settled = statementsOf(storeId)
    .filter(({ goods }) => !goods)
    .map(({ at, orders }) => ({ at, income: amountsOf(orders).sellerReceivableStatementAmount }))
  let taken = 0
  for (let turn = 1; turn <= 25; turn++) {
    const days = (26 - turn) * 9
    const at = ago(days)
    const bond = { storeId, at, purse: 3, kind: 0, fen: 50000, noType: 0, title: '保证金充值' } as const
    movements.unshift({ ...bond, no: `BZ${storeId}${turn}` })
    const businessType = turn % 5 === 0 ? 3 : 0
    const earned = settled.reduce((sum, statement) => sum + (statement.at < at ? statement.income : 0), 0)
    const amount = businessType === 3 ? 200000 : Math.floor((earned - taken) / 20000) * 10000
    if (!amount) continue
    const isRefused = turn % 8 === 3
    if (businessType === 0 && !isRefused) taken += amount
    file({ movements, applications }, storeId, userId, {
      businessType,
      fen: amount,
      card: turn % 3 ? card : { ...card, type: 2, unitName: '招商银行' },
      at: ago(days - 2),
    })
    if (turn < 25) applications[0]!.status = 1
    if (isRefused) giveBack({ movements }, applications[0]!, '收款账户与实名信息不一致，请核对后重新申请')
  }
  const dispute = {
    storeId,
    purse: 3 as const,
    fen: 20000,
    no: `BZ${storeId}88`,
    noType: 0 as const,
    title: '售后保障',
  }
  movements.unshift(
    { ...dispute, kind: 3, at: ago(3), remark: '纠纷已处理' },
    { ...dispute, kind: 2, at: ago(6), remark: '纠纷处理中' },
  )
  return { movements, applications }
}

type Books = { movements: Movement[]; applications: Application[] }
/** Takes the money off and files the application. */
function file(
  books: Books,
  storeId: Id,
  userId: Id,
  { businessType, fen: amount, card, at }: Pick<Application, 'businessType' | 'fen' | 'card' | 'at'>,
) {
  const no = `TX2026${userId}${String(books.applications.length + 1).padStart(4, '0')}`
  books.applications.unshift({ no, storeId, userId, businessType, fen: amount, status: 0, card, at })
  const title = TITLES[businessType]!
  const remark = `提现至${['微信', '支付宝'][card.type] ?? card.unitName}`
  books.movements.unshift({
    storeId,
    purse: businessType,
    kind: businessType === 3 ? 1 : 4,
    fen: amount,
    no,
    noType: 2,
    title,
    remark,
    at,
  })
}
function giveBack({ movements }: Pick<Books, 'movements'>, application: Application, reason: string) {
  const { storeId, businessType, no, at } = application
  Object.assign(application, { status: 2, remark: reason })
  movements.unshift({
    storeId,
    purse: businessType,
    kind: 0,
    fen: application.fen,
    at,
    no,
    noType: 2,
    title: '提现退回',
    remark: reason,
  })
}

export const ledger = world<Books>(() => {
  const shops = catalogue.shops.map(({ storeId, userId }) => history(storeId, userId))
  return {
    movements: shops.flatMap(({ movements }) => movements),
    applications: shops.flatMap(({ applications }) => applications),
  }
})

/** Orders and calls count as they stand: paid is frozen, completed is released but for what it costs, refunded goes back to the buyer. */
function running(storeId: Id): Movement[] {
  const orders = trade.orders
    .filter(order => sameId(order.storeId, storeId) && order.orderStatus >= 200)
    .flatMap(({ orderNo: no, payPrice, orderStatus, orderProperty, createTime, movedTime = createTime }) => {
      const row = (kind: Kind, at: string, title: string, remark: string): Movement => {
        return {
          storeId,
          purse: orderProperty === 2 ? 1 : 0,
          fen: fen(payPrice),
          no,
          noType: 0,
          kind,
          at,
          title,
          remark,
        }
      }
      const paid = row(2, createTime, '订单付款', '订单完成后结算')
      if (orderStatus === 230) return [row(3, movedTime, '订单完成', '货款已结算'), paid]
      if (orderStatus !== 310) return [paid]
      return [row(1, movedTime, '订单退款', '已退还买家'), row(3, movedTime, '退款解冻', '买家退款'), paid]
    })
  const carried = trade.orders
    .filter(order => order.orderStatus === 230 && sameId(carrierOf(order), storeId))
    .map((order): Movement => {
      const of = { no: order.orderNo, at: order.movedTime ?? order.createTime, title: '带货佣金', remark: '他店商品' }
      return { ...of, storeId, purse: 0, kind: 0, noType: 0, fen: fen(order.productCommissionAmountTotal ?? 0) }
    })
  const calls = paidCalls(shopOf(storeId)!.userId).map(({ id, at, income }): Movement => ({
    storeId,
    purse: 0,
    kind: 0,
    fen: income,
    at,
    no: `HD${id}`,
    noType: 3,
    title: '咨询通话',
    remark: '通话费用已结算',
  }))
  const costs = statementsOf(storeId).flatMap(({ no, at, goods, orders }): Movement[] => {
    const { payPrice, sellerReceivableStatementAmount: left } = amountsOf(orders)
    const of = { storeId, no, at, purse: goods ? 1 : 0, noType: 1 } as const
    return payPrice === left
      ? []
      : [{ ...of, kind: 1, fen: payPrice - left, title: '订单结算', remark: '商品佣金与店员提成' }]
  })
  return [...costs, ...orders, ...carried, ...calls]
}
const newestFirst = (a: { at: string }, b: { at: string }) => (a.at < b.at ? 1 : a.at > b.at ? -1 : 0)
const movementsOf = (storeId: Id) =>
  [...running(storeId), ...ledger.movements.filter(movement => sameId(movement.storeId, storeId))].sort(newestFirst)

const sum = (movements: Movement[], signs: Partial<Record<Kind, 1 | -1>>) =>
  movements.reduce((total, movement) => total + (signs[movement.kind] ?? 0) * movement.fen, 0)
/** What can be withdrawn, and what is frozen. */
export function balanceOf(storeId: Id, purse: Purse) {
  const movements = movementsOf(storeId).filter(movement => movement.purse === purse)
  const usable = sum(movements, purse === 3 ? { 0: 1, 1: -1, 2: -1, 3: 1 } : { 0: 1, 1: -1, 3: 1, 4: -1 })
  return { usable, frozen: sum(movements, { 2: 1, 3: -1 }) }
}

const shopless = () => new Refusal(4013, '您还没有小店')
/** The caller's shop; a page that knows none asks for an empty id. */
const shopFor = (userId: Id, asked?: unknown) => {
  const shop = shops.mine[userId]
  return shop && (!asked || sameId(shop.storeId, asked)) ? shop : undefined
}

answer(getStoreFinanceById, ({ storeId: asked }, { user }) => {
  const shop = shopFor(user.userId, asked)
  if (!shop) return shopless()
  const [services, goods] = [balanceOf(shop.storeId, 0), balanceOf(shop.storeId, 1)]
  return {
    storeId: shop.storeId,
    amountTotal: (services.usable + services.frozen + goods.usable + goods.frozen) / 100,
    virtualUsableAmount: services.usable / 100,
    virtualUnusableAmount: services.frozen / 100,
    physicalUsableAmount: goods.usable / 100,
    physicalUnusableAmount: goods.frozen / 100,
    minAccount: MINIMUM,
  }
})
answer(getStoreOtherInfo, (_, { user }) => {
  const shop = shopFor(user.userId)
  return {
    marginAmount: shop ? balanceOf(shop.storeId, 3).usable / 100 : 0,
    bankNameAndTailNumber: labelOf(accountsOf(user.userId).find(({ isDefault }) => isDefault)),
  }
})

// --- withdrawals ---
answer(usableAmountCashOut, ({ storeId, amount, cardId, businessType }, { user }) => {
  const refuse = (reason: string) => new Refusal(4020, reason, reason)
  const shop = shopFor(user.userId, storeId)
  const card = accountsOf(user.userId).find(({ id }) => sameId(id, cardId))
  if (businessType !== 2 && (!shop?.shopkeeper || !storeId)) return refuse('仅店主可以提现')
  if (!card) return refuse('收款账户不存在')
  if (!/^\d*(\.\d{1,2})?$/.test(String(amount)) || fen(amount) <= 0) return refuse('提现金额有误')
  if (businessType < 2 && !payout.signed.has(String(user.userId))) return refuse('请先完成灵工签约')
  if (businessType === 2) return withdrawShops(user.userId, fen(amount), card) ? null : refuse('可提现金额不足')
  if (fen(amount) > balanceOf(shop!.storeId, businessType).usable) return refuse('可提现金额不足')
  file(ledger, shop!.storeId, user.userId, { businessType, fen: fen(amount), card, at: now() })
  return null
})
/** The platform's staff refuses an application: the money goes back. */
export function refuseWithdrawal(no: string, reason: string) {
  giveBack(
    ledger,
    ledger.applications.find(application => application.no === no)!,
    reason,
  )
}

/** Commissions are withdrawn from the partners' book, and belong to no shop. */
const ofCommissions = () =>
  commissions.withdrawals.map(({ businessNo, userId, sum, orderStatus, auditRejectReason, request, createTime }) => {
    const { channel: type } = request
    const card: Partial<PayoutCard> =
      type === PayoutType.alipay ? { type, alipayAccount: request.alipayAccount } : { type, unitName: request.bankName }
    return {
      card,
      userId,
      no: businessNo,
      storeId: null,
      businessType: 2 as const,
      fen: fen(sum),
      status: orderStatus,
      remark: auditRejectReason,
      at: createTime,
    }
  })
const PERIODS = { 0: 30, 1: 183, 2: 365 }
const within = (dayType: '' | 0 | 1 | 2 | undefined) => {
  const since = dayType === '' || dayType === undefined ? '' : ago(PERIODS[dayType])
  return ({ at }: { at: string }) => at >= since
}
answerPage(pageWithdrawCashStore, ({ storeId, dayType, withdrawCashNo, status }, { user }) =>
  [...ledger.applications, ...ofCommissions()]
    .sort(newestFirst)
    .filter(
      application =>
        sameId(application.userId, user.userId) &&
        (!storeId || sameId(application.storeId, storeId)) &&
        (!withdrawCashNo || application.no.includes(withdrawCashNo)) &&
        (status === undefined || application.status === status),
    )
    .filter(within(dayType))
    .map((application, index) => ({
      id: index + 1,
      withdrawCashNo: application.no,
      amount: application.fen / 100,
      taxFee: taxOf(application.fen) / 100,
      status: application.status,
      statusText: STATES[application.status]!,
      remark: application.remark,
      businessTypeText: TITLES[application.businessType]!,
      createTime: application.at,
      type: application.card.type!,
      alipayAccount: application.card.alipayAccount,
      unitName: application.card.unitName,
    })),
)

// --- the flow ---
const options = (texts: string[]) => texts.map((value, key) => ({ id: key + 1, key, value }))
answer(getQueryAccountDetailFields, () => ({
  transactionTypelist: options(KINDS),
  typeList: options(['虚拟资金', '实物资金']),
}))
answer(getFinanceAccountDetail, ({ storeId, beginDay, endDay, transactionType, type, ...query }, { user }) => {
  const shop = shopFor(user.userId, storeId)
  if (!shop) return shopless()
  const rows = movementsOf(shop.storeId).filter(
    ({ purse, kind }) =>
      purse !== 3 && (type === '' || sameId(purse, type)) && (transactionType === '' || sameId(kind, transactionType)),
  )
  return pageOf(
    rows.filter(between(beginDay, endDay)).map(movement => ({
      businessNo: movement.no,
      businessNoType: movement.noType,
      storeId: shop.storeId,
      transactionType: movement.kind,
      transactionTypeText: KINDS[movement.kind]!,
      typeText: movement.purse ? '实物资金' : '虚拟资金',
      businessTypeText: movement.title,
      transactionAmount: movement.fen / 100,
      ...(movement.kind === 4 && {
        taxFee: taxOf(movement.fen) / 100,
        sellerActualReceiverAmount: (movement.fen - taxOf(movement.fen)) / 100,
      }),
      remark: movement.remark,
      createTime: movement.at,
    })),
    query,
  )
})

// --- the bond ---
const bondOf = (storeId: Id) => movementsOf(storeId).filter(({ purse }) => purse === 3)
answer(payEnsureMoney, ({ payEnsureMoney: amount, quantity }, { user }) => {
  const shop = shopFor(user.userId)
  if (!shop?.shopkeeper) return new Refusal(4014, '仅店主可以缴纳保证金', '仅店主可以缴纳保证金')
  const bond = { storeId: shop.storeId, fen: fen(amount) * quantity, purse: 3, kind: 0, noType: 0 } as const
  const order = platformOrder(user.userId, '店铺履约保证金', amount, quantity, () =>
    ledger.movements.unshift({ ...bond, no: order.orderNo, title: '保证金充值', at: now() }),
  )
  return order.orderId
})
answerPage(pageUserMarginFundDetail, (_, { user }) => {
  const shop = shopFor(user.userId)
  return (shop ? bondOf(shop.storeId) : []).map(({ no, fen, kind, at, remark }) => ({
    orderNo: no,
    amount: fen / 100,
    transactionType: kind,
    createTime: at,
    remark,
  }))
})
answerPage(pageUserFundDetail, ({ storeId, dayType }, { user }) => {
  const shop = shopFor(user.userId, storeId)
  return (shop ? bondOf(shop.storeId) : [])
    .filter(({ kind, noType }) => kind === 0 && noType === 0)
    .filter(within(dayType))
    .map(({ title, fen, at, no }) => ({ businessType: title, amount: fen / 100, createTime: at, businessNo: no }))
})
