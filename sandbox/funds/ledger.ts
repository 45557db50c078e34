// a shop's money: one ledger in whole fen, of which funds, flow, applications, statements and bond are views
import dayjs from 'dayjs'
import { sum as total } from 'es-toolkit'
import {
  type PayoutCard,
  type SettlementStatement,
  type StatementFilter,
  type StatementOrderLine,
  getActivityOpenStoreData,
  getFinanceAccountDetail,
  getFinanceStatementCount,
  getFinanceStatementDetailById,
  getQueryAccountDetailFields,
  getStoreFinanceById,
  getStoreOtherInfo,
  pageStoreFinanceStatement,
  pageUserFundDetail,
  pageUserMarginFundDetail,
  pageWithdrawCashStore,
  payEnsureMoney,
  usableAmountCashOut,
} from '@/api/funds'
import { sameId, type Id } from '@/utils/text/id'
import { answer, pageOf, Refusal } from '../answers'
import { catalogue, EDITIONS, shopOf } from '../shopping/catalogue'
import { paidCalls } from '../consult/consultHistory'
import { trade } from '../orders/orders'
import { accountsOf, labelOf, payout } from './payout'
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
  /** None for commissions. */
  storeId: Id | null
  userId: Id
  businessType: 0 | 1 | 2 | 3
  fen: number
  /** 0 waits, 1 paid out, 2 refused. */
  status: 0 | 1 | 2
  remark?: string
  card: PayoutCard
  at: string
}
interface Statement {
  storeId: Id
  no: string
  at: string
  audited?: string
  lines: (Record<keyof typeof totals, number> & { orderNo: string; remark?: string })[]
}

const MINIMUM = 10
const KINDS = ['收入', '支出', '冻结', '解冻', '提现']
const STATES = ['审核中', '已打款', '已拒绝']
const TITLES = ['虚拟服务资金提现', '实物服务资金提现', '佣金提现', '保证金提现']
/** The amounts of an order in a statement, and the field of the statement that adds them up. */
const totals = {
  originalPrice: 'totalOriginalPrice',
  orderPrice: 'totalOrderPrice',
  discountAmount: 'totalDiscountAmount',
  redPacketAmount: 'totalRedPacketAmount',
  vipDiscountAmount: 'totalVipDiscountAmount',
  customInviteDiscountAmount: 'totalCustomInviteDiscountAmount',
  payPrice: 'totalPayPrice',
  sellerReceivableStatementAmount: 'sellerReceivableTotalAmount',
  platformCommissionAmount: 'platformCommissionTotalAmount',
  businessCommissionAmount: 'totalBusinessCommissionAmount',
  productCommissionAmount: 'productCommissionTotalAmount',
  orderLogisticsFreightAmount: 'orderLogisticsFreightTotalAmount',
  refundAmount: 'totalRefundAmount',
} as const

const ago = (days: number) => dayjs().subtract(days, 'day').hour(10).minute(24).second(8).format('YYYY-MM-DD HH:mm:ss')
const taxOf = (amount: number) => Math.round(amount / 100)

/** One order of a statement; `turn` gives it this or that discount. */
function lineOf(statement: number, turn: number, goods: boolean): Statement['lines'][number] {
  const originalPrice = fen([299, 880, 128.5, 1299, 460][(statement + turn) % 5]!)
  const of = (share: number, when: boolean) => (when ? Math.round(originalPrice * share) : 0)
  const off = {
    discountAmount: of(0.05, turn === 0),
    redPacketAmount: turn === 1 ? 1800 : 0,
    vipDiscountAmount: of(0.03, statement % 3 === 0),
    customInviteDiscountAmount: of(0.02, statement % 5 === 0),
  }
  const orderLogisticsFreightAmount = goods ? 1200 : 0
  const orderPrice = originalPrice - total(Object.values(off)) + orderLogisticsFreightAmount
  const refundAmount = statement % 7 === 0 && turn === 0 ? 5000 : 0
  const taken = {
    refundAmount,
    platformCommissionAmount: Math.round((orderPrice - refundAmount) * 0.05),
    businessCommissionAmount: of(0.02, statement % 4 === 1),
    productCommissionAmount: of(0.01, statement % 6 === 2),
  }
  return {
    ...off,
    ...taken,
    originalPrice,
    orderPrice,
    payPrice: orderPrice,
    orderLogisticsFreightAmount,
    orderNo: `YD2026${String(statement).padStart(4, '0')}${turn + 1}`,
    remark: turn ? undefined : '请在工作日联系',
    sellerReceivableStatementAmount: orderPrice - total(Object.values(taken)),
  }
}
const receivable = ({ lines }: Statement) => lines.reduce((sum, line) => sum + line.sellerReceivableStatementAmount, 0)

/** What a shop has been through: 25 times a statement, a payment into the bond and a withdrawal. */
function history(storeId: number, userId: number) {
  const movements: Movement[] = []
  const statements: Statement[] = []
  const applications: Application[] = []
  const card: PayoutCard = { id: 601, type: 1, isDefault: 0, userName: '', alipayAccount: '13800000003' }
  for (let turn = 1; turn <= 25; turn++) {
    const goods = turn % 4 === 0
    const days = (26 - turn) * 9
    const at = ago(days)
    const statement: Statement = {
      storeId,
      no: `JS${storeId}${turn === 2 ? 2 : String(turn).padStart(2, '0')}`, // a search for the second finds more than it
      at,
      audited: turn < 25 ? ago(days - 1) : undefined,
      lines: Array.from({ length: 1 + (turn % 3) }, (_, index) => lineOf(turn, index, goods)),
    }
    statements.unshift(statement)
    const income = receivable(statement)
    const purse = goods ? 1 : 0
    const of = { storeId, at }
    movements.unshift(
      { ...of, purse, kind: 0, fen: income, no: statement.no, noType: 1, title: '订单结算', remark: '结算单已入账' },
      { ...of, purse: 3, kind: 0, fen: 50000, no: `BZ${storeId}${turn}`, noType: 0, title: '保证金充值' },
    )
    const businessType = turn % 5 === 0 ? 3 : purse
    file({ movements, applications }, storeId, userId, {
      businessType,
      fen: businessType === 3 ? 200000 : Math.floor(income / 200) * 100,
      card: turn % 3 ? card : { ...card, type: 2, unitName: '招商银行' },
      at: ago(days - 2),
    })
    if (turn < 25) applications[0]!.status = 1
    if (turn % 8 === 3) giveBack({ movements }, applications[0]!, '收款账户与实名信息不一致，请核对后重新申请')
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
  return { movements, statements, applications }
}

type Books = { movements: Movement[]; applications: Application[] }
/** Takes the money off and files the application. */
function file(
  books: Books,
  storeId: Id | null,
  userId: Id,
  { businessType, fen: amount, card, at }: Pick<Application, 'businessType' | 'fen' | 'card' | 'at'>,
) {
  const no = `TX2026${userId}${String(books.applications.length + 1).padStart(4, '0')}`
  books.applications.unshift({ no, storeId, userId, businessType, fen: amount, status: 0, card, at })
  if (storeId === null || businessType === 2) return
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
  if (storeId === null || businessType === 2) return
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

const none = () => ({ movements: [] as Movement[], statements: [] as Statement[], applications: [] as Application[] })
export const ledger = world({
  full() {
    const shops = catalogue.shops.map(({ storeId, userId }) => history(storeId, userId))
    return {
      movements: shops.flatMap(({ movements }) => movements),
      statements: shops.flatMap(({ statements }) => statements),
      applications: shops.flatMap(({ applications }) => applications),
      /** Earned by inviting others to open a shop, by edition. */
      commissions: { 1003: { 2: 36500, 3: 99000 } } as Record<string, Record<number, number>>,
    }
  },
  empty: () => ({ ...none(), commissions: {} as Record<string, Record<number, number>> }),
})

/** Orders and calls count as they stand: paid is frozen, completed is released, refunded goes back to the buyer. */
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
  return [...orders, ...calls]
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
export const commissionsOf = (userId: Id) => (ledger.commissions[userId] ??= {})
const earned = (userId: Id) => Object.values(commissionsOf(userId)).reduce((total, amount) => total + amount, 0)
function takeCommission(userId: Id, amount: number) {
  const editions = commissionsOf(userId)
  for (const edition of Object.keys(editions).map(Number)) {
    const part = Math.min(editions[edition]!, amount)
    editions[edition]! -= part
    amount -= part
  }
}
answer(usableAmountCashOut, ({ storeId, amount, cardId, businessType }, { user }) => {
  const refuse = (reason: string) => new Refusal(4020, reason, reason)
  const shop = shopFor(user.userId, storeId)
  const card = accountsOf(user.userId).find(({ id }) => sameId(id, cardId))
  if (businessType !== 2 && (!shop?.shopkeeper || !storeId)) return refuse('仅店主可以提现')
  if (!card) return refuse('收款账户不存在')
  if (!/^\d*(\.\d{1,2})?$/.test(String(amount)) || fen(amount) <= 0) return refuse('提现金额有误')
  if (businessType < 2 && !payout.signed.has(String(user.userId))) return refuse('请先完成灵工签约')
  const available = businessType === 2 ? earned(user.userId) : balanceOf(shop!.storeId, businessType).usable
  if (fen(amount) > available) return refuse('可提现金额不足')
  if (businessType === 2) takeCommission(user.userId, fen(amount))
  const of = businessType === 2 ? null : shop!.storeId
  file(ledger, of, user.userId, { businessType, fen: fen(amount), card, at: now() })
  return null
})
/** The platform's staff refuses an application: the money goes back. */
export function refuseWithdrawal(no: string, reason: string) {
  const application = ledger.applications.find(application => application.no === no)!
  giveBack(ledger, application, reason)
  if (application.businessType === 2)
    commissionsOf(application.userId)[2] = (commissionsOf(application.userId)[2] ?? 0) + application.fen
}

const PERIODS = { 0: 30, 1: 183, 2: 365 }
const within = (dayType: '' | 0 | 1 | 2 | undefined) => {
  const since = dayType === '' || dayType === undefined ? '' : ago(PERIODS[dayType])
  return ({ at }: { at: string }) => at >= since
}
answer(pageWithdrawCashStore, ({ storeId, dayType, withdrawCashNo, status, ...query }, { user }) =>
  pageOf(
    ledger.applications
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
        type: application.card.type,
        alipayAccount: application.card.alipayAccount,
        unitName: application.card.unitName,
      })),
    query,
  ),
)

// --- the flow ---
const options = (texts: string[]) => texts.map((value, key) => ({ id: key + 1, key, value }))
answer(getQueryAccountDetailFields, () => ({
  transactionTypelist: options(KINDS),
  typeList: options(['虚拟资金', '实物资金']),
}))
/** Days come without zeros, as in "2026-3-5 00:00:00". */
const between = (from: string, to: string) => {
  const [first, last] = [from, to].map(text => (text ? dayjs(text.replace(/-/g, '/')).valueOf() : 0)) as [
    number,
    number,
  ]
  return ({ at }: { at: string }) => {
    const time = dayjs(at).valueOf()
    return (!first || time >= first) && (!last || time <= last)
  }
}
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

// --- statements ---
const shown = ({ no, at, audited, lines }: Statement) =>
  ({
    statementNo: no,
    createTime: at,
    auditTime: audited,
    ...Object.fromEntries(
      Object.entries(totals).map(([field, total]) => [
        total,
        lines.reduce((sum, line) => sum + line[field as keyof typeof totals], 0) / 100,
      ]),
    ),
  }) as SettlementStatement
const found = (userId: Id, { startTime, endTime, statementNo, orderNo }: StatementFilter) =>
  ledger.statements
    .filter(
      ({ storeId, no, lines }) =>
        shopFor(userId, storeId) &&
        no.includes(statementNo) &&
        (!orderNo || lines.some(line => line.orderNo.includes(orderNo))),
    )
    .filter(between(startTime, endTime))
answer(getFinanceStatementCount, (filter, { user }) => {
  const statements = found(user.userId, filter)
  return {
    totalAmount: statements.reduce((total, statement) => total + receivable(statement), 0) / 100,
    count: statements.length,
  }
})
answer(pageStoreFinanceStatement, (query, { user }) => pageOf(found(user.userId, query).map(shown), query))
answer(getFinanceStatementDetailById, ({ statementNo, ...query }, { user }) => {
  const statement = ledger.statements.find(({ no, storeId }) => no === statementNo && shopFor(user.userId, storeId))
  return pageOf(
    (statement?.lines ?? []).map(
      ({ orderNo, remark, ...amounts }) =>
        ({
          orderNo,
          orderRemark: remark,
          createTime: statement!.at,
          ...Object.fromEntries(Object.entries(amounts).map(([field, amount]) => [field, Number(amount) / 100])),
        }) as StatementOrderLine,
    ),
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
answer(pageUserMarginFundDetail, (query, { user }) => {
  const shop = shopFor(user.userId)
  return pageOf(
    (shop ? bondOf(shop.storeId) : []).map(({ no, fen, kind, at, remark }) => ({
      orderNo: no,
      amount: fen / 100,
      transactionType: kind,
      createTime: at,
      remark,
    })),
    query,
  )
})
answer(pageUserFundDetail, ({ storeId, dayType, ...query }, { user }) => {
  const shop = shopFor(user.userId, storeId)
  return pageOf(
    (shop ? bondOf(shop.storeId) : [])
      .filter(({ kind, noType }) => kind === 0 && noType === 0)
      .filter(within(dayType))
      .map(({ title, fen, at, no }) => ({ businessType: title, amount: fen / 100, createTime: at, businessNo: no })),
    query,
  )
})

// --- commissions for invited shops ---
answer(getActivityOpenStoreData, (_, { user }) => ({
  day: 12,
  hour: 6,
  minutes: 30,
  totalAmount: earned(user.userId) / 100,
  totalRedPacketAmount: 0,
  totalNumber: Object.keys(commissionsOf(user.userId)).length,
  detailVO: EDITIONS.map((storeVersionName, index) => ({
    storeVersion: index + 1,
    storeVersionName,
    number: commissionsOf(user.userId)[index + 1] === undefined ? 0 : 1,
    amount: (commissionsOf(user.userId)[index + 1] ?? 0) / 100,
    button: index > 1,
  })),
}))
