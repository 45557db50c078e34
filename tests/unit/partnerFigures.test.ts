import { expect, test } from 'vitest'
import { oauthTokenCall } from '@/api/account/login'
import { yxUserInfo } from '@/api/account/user'
import type { Endpoint } from '@/api/endpoint'
import { getActivityOpenStoreData, getOpenStoreInvitationRecord } from '@/api/funds'
import * as ledgers from '@/api/partners/commissions'
import * as members from '@/api/partners/members'
import * as programme from '@/api/partners/programme'
import * as statistics from '@/api/partners/statistics'
import { productsSkus } from '@/api/shop/product'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import { productAddSmOrder } from '@/api/shopping/shopping'
import { SMS_CODE } from '../../sandbox/accounts'
import { now } from '../../sandbox/clock'
import { paymentConfirmationEndpoint } from '../../sandbox/orders/cashier'
import { markOrderPaid } from '../../sandbox/orders/orders'
import { createPlatformOrder } from '../../sandbox/orders/platformOrder'
import { startSandbox } from '../../sandbox/server'
import { runStaffDuties } from '../../sandbox/staff'

type Call = Pick<Endpoint<never, unknown>, 'method' | 'path'>
type Row = Record<string, unknown>

/**
 * Two ways to get a figure from the rows of a list: their number, or the sum of one of their fields. A commission that was taken back
 * counts as 0.
 */
const count = (rows: Row[]) => rows.length
const sum = (field: string) => (rows: Row[]) =>
  Math.round(rows.reduce((sum, row) => sum + (row.refund ? 0 : Number(row[field])), 0) * 100) / 100
const [commission, price] = [sum('commission'), sum('actualAmount')]

const day = now().slice(0, 10)
const today = { startTime: `${day} 00:00:00`, endTime: `${day} 23:59:59` }
const { partnershipPlan, getCommissionManagement, getMyPerformanceManagement, myPremium, myPremiumDetails } = ledgers
const { getTeamCommissionManagement, getTeamPerformanceManagement, getWithdrawing } = ledgers
const { getMyFans, getTeamHomeTotalData, getTeamManagement } = members
const { getMarketUserInfo, getUserCommission, standingDataInfo, teamPageList, teamPerformance } = programme
const { getCommissionDetail, getHisCommission, getHisInvite, getInvitation } = statistics

/**
 * For each figure: the endpoint and the field that contain it, the list that opens from it, and how to get the same figure from the rows of
 * that list.
 */
type Table = [figure: Call, field: string, list: Call, query: object, compute: (rows: Row[]) => number][]
const ownFigures: Table = [
  [partnershipPlan, 'totalCommission', getCommissionManagement, {}, commission],
  [partnershipPlan, 'monthNewCommission', getCommissionManagement, { new: true }, commission],
  [getUserCommission, 'totalCommission', getCommissionManagement, {}, commission],
  [getUserCommission, 'todayCommission', getCommissionManagement, today, commission],
  [getUserCommission, 'frozenCommission', getCommissionManagement, { commissionStatus: 1 }, commission],
  [getUserCommission, 'availableCommission', getCommissionManagement, { commissionStatus: 0 }, commission],
  [getUserCommission, 'shopTotalCommission', getCommissionManagement, { productType: 3 }, commission],
  [getUserCommission, 'totalSaleroom', getMyPerformanceManagement, {}, price],
  [getUserCommission, 'todayOrderCount', getMyPerformanceManagement, today, count],
  [getUserCommission, 'shopTotalOrderCount', getMyPerformanceManagement, { productType: 3 }, count],
  [
    getUserCommission,
    'shopCount',
    ledgers.getStorePageList,
    { isMy: true, isGuarantee: null, status: null, name: '', phone: '' },
    count,
  ],
  [getActivityOpenStoreData, 'totalNumber', getOpenStoreInvitationRecord, {}, count],
  [getActivityOpenStoreData, 'totalAmount', getOpenStoreInvitationRecord, {}, sum('amount')],
  [myPremium, 'availableCommission', myPremiumDetails, { type: 0 }, commission],
  [myPremium, 'frozenCommission', myPremiumDetails, { type: 3 }, commission],
  [myPremium, 'withdrawnCommission', getWithdrawing, { type: 1 }, commission],
  [statistics.getMyCommission, 'totalCommission', getCommissionDetail, { commissionType: 0 }, commission],
  [getHisCommission, 'invitationCommission', getCommissionDetail, { commissionType: 1 }, commission],
  [getHisCommission, 'indirectCommission', getCommissionDetail, { commissionType: 2 }, commission],
  [getHisCommission, 'invitationCommission', getInvitation, { type: 1 }, commission],
  [getHisCommission, 'indirectCommission', getInvitation, { type: 2 }, commission],
  [statistics.getStraightInterLigature, 'invitationCommission', getInvitation, { type: 1 }, commission],
  [getHisInvite, 'totalNumber', statistics.getInviteDetail, { type: 1 }, count],
  [statistics.getPromotionData, 'totalDirectNumber', getInvitation, { type: 1 }, count],
  [getMarketUserInfo, 'totalDirectNumber', getMyFans, { type: 1 }, count],
  [getMarketUserInfo, 'todayIndirectNumber', getMyFans, { type: 2, ...today }, count],
  [partnershipPlan, 'totalInvite', getTeamManagement, {}, count],
  [partnershipPlan, 'myCity', ledgers.getMyUrban, {}, count],
]
const teamFigures: Table = [
  [getTeamHomeTotalData, 'userToday', getTeamManagement, today, count],
  [getTeamHomeTotalData, 'userCityTotal', getTeamManagement, { standing: 2 }, count],
  [getTeamHomeTotalData, 'userPromoterTotal', getTeamManagement, { standing: 3 }, count],
  [getTeamHomeTotalData, 'commissionTotal', getTeamCommissionManagement, {}, commission],
  [getTeamHomeTotalData, 'commissionToday', getTeamCommissionManagement, today, commission],
  [getTeamHomeTotalData, 'orderAmountTotal', getTeamPerformanceManagement, {}, price],
  [getTeamHomeTotalData, 'orderEssayAmountTotal', getTeamPerformanceManagement, { orderType: 23 }, price],
  [getTeamHomeTotalData, 'commissionTotal', getTeamManagement, {}, sum('totalCommission')],
]
const companyFigures: Table = [
  [getMarketUserInfo, 'totalNumber', getTeamManagement, {}, count],
  [programme.corporatePerformance, 'totalNumber', members.getAllUserListByAdmin, {}, count],
  [programme.corporatePerformance, 'totalSaleroom', ledgers.corporatePerformanceInfo, {}, price],
  [statistics.getAdminUserInfo, 'totalCommission', getTeamCommissionManagement, {}, commission],
  [statistics.getAdminUserInfo, 'totalSalesVolume', programme.allPerformancePageList, {}, price],
  [statistics.getIdentityDistribution, 'totalCity', statistics.getCityUserList, { keyWork: '' }, count],
  [statistics.getIdentityDistribution, 'totalPromoter', teamPerformance, { standing: 3 }, count],
  [statistics.getStandingCommission, 'cityCommission', getTeamCommissionManagement, { standing: 2 }, commission],
  [
    statistics.getStandingSalesVolume,
    'citySalesVolume',
    statistics.getCityUserList,
    { keyWork: '' },
    sum('salesVolume'),
  ],
  [
    statistics.getProductCommission,
    'platformCommission',
    statistics.getCommodityTypeCommissionDetail,
    { commissionType: 2, inviteType: 1 },
    commission,
  ],
  [standingDataInfo, '1.totalNumber', teamPageList, { standing: 2, type: 1 }, count],
  [standingDataInfo, '1.totalSaleroom', getTeamPerformanceManagement, { standing: 2 }, price],
]

const page = { page: 1, limit: 999 }
async function start() {
  const sandbox = await startSandbox()
  sandbox.reset()
  async function ask<Data>(role: string, { method, path }: Call, body: object = {}) {
    const headers = { authorization: `bearer ${role}`, 'content-type': 'application/json' }
    const sent = method === 'GET' ? {} : { body: JSON.stringify({ ...page, ...body }) }
    const answer = await fetch(sandbox.origin + path, { method, headers, ...sent })
    return ((await answer.json()) as { data: Data }).data
  }
  return { ask, stop: () => sandbox.stop() }
}

test('each figure of the partner programme matches the list that opens from it, also after another user has just bought something', async () => {
  const { ask, stop } = await start()
  const figure = async (role: string, call: Call, field: string, query?: object) =>
    field.split('.').reduce<unknown>((value, name) => (value as Row)[name], await ask(role, call, query))

  // A new user registers with the partner's invitation code and buys a membership.
  const before = await figure('partner', partnershipPlan, 'totalCommission')
  await ask('', oauthTokenCall, { grant_type: 'sms_code', mobile: '19912345678', code: SMS_CODE, inviteCode: 'A1b' })
  const [newcomer] = (await ask<{ data: Row[] }>('partner', getMyFans, { type: 1 })).data
  expect(newcomer).toMatchObject({ mobile: '19912345678', totalCommission: 0, fansNumber: 0 })
  markOrderPaid(createPlatformOrder(newcomer!.id as number, '会员 年度', 200))
  expect(await figure('partner', partnershipPlan, 'totalCommission')).toBeCloseTo(Number(before) + 30)
  const shops = Number(await figure('partner', getActivityOpenStoreData, 'totalNumber'))
  for (const edition of ['个人旗舰版', '公司机构基础版'])
    markOrderPaid(createPlatformOrder(newcomer!.id as number, `Drelby小店 ${edition}`, 100))
  expect(await figure('partner', getActivityOpenStoreData, 'totalNumber')).toBe(shops + 1) // the second order upgrades the same shop

  for (const [role, table] of [
    ['partner', [...ownFigures, ...teamFigures]],
    ['promoter', ownFigures],
    ['admin', [...teamFigures, ...companyFigures]],
  ] as const)
    for (const [call, field, list, query, compute] of table) {
      const rows = await ask<Row[] | { data: Row[] }>(role, list, { ...query, userId: undefined })
      const expected = compute(Array.isArray(rows) ? rows : rows.data)
      expect(await figure(role, call, field, query), `${role}: ${call.path} ${field}`).toBe(expected)
    }

  // A user may load the list of a partner's fans only if he has invited this partner, directly or through others.
  expect(await ask('buyer', getMyFans, { type: 1, userId: 1005 })).toBeNull()
  expect(await ask('internal', getMyFans, { type: 1, userId: 1007 })).toHaveProperty('total')
  stop()
})

test('a user who opens a promotion link pays the price in the promoter’s cart, and the promoter gets the commission shown there', async () => {
  const { ask, stop } = await start()
  for (const { id, price, commission: promised } of await ask<Row[]>('partner', members.myShoppingCart)) {
    const [sku] = await ask<Row[]>('buyer', productsSkus, { productId: id })
    expect(sku).toMatchObject({ price })
    const { orderId } = await ask<Row>('buyer', productAddSmOrder, { skuId: sku!.skuId, quantity: 1 })
    await ask('buyer', paymentConfirmationEndpoint, { prepayid: String(orderId) })
    const { data } = await ask<{ data: Row[] }>('partner', getCommissionManagement)
    expect(data[0]).toMatchObject({ actualAmount: price, commission: promised })
  }
  // For each type of commission, the wallet shows the same amount as its list.
  const kind = await ask<Row>('partner', statistics.getCommissionPageList, { commissionType: 4, inviteType: 0 })
  expect(await ask('partner', statistics.myWallet)).toMatchObject({ stimulateCommission: kind.commission })
  stop()
})

test('when the staff has accepted an application, the partner has his new role, his cities and his refund on every page', async () => {
  const { ask, stop } = await start()
  const district = [{ text: '浙江省-嘉兴市', value: '330000-330400' }]
  const standing = async (role: string) => (await ask<Row>(role, statistics.getPromotionData)).standing
  const cities = async () => (await ask<{ data: Row[] }>('newcomer', programme.getCityList)).data

  // The newcomer proves his identity once, for the partner programme and for payments.
  await ask('newcomer', programme.addMarketingRealname, { userName: '李一鸣', idCardNumber: '33010619900618002X' })
  expect(await ask('newcomer', yxUserInfo)).toMatchObject({ authenticationStatus: 1, realName: '李一鸣' })
  await ask('newcomer', programme.joinNowMarketing)
  const order = { district, skuId: 7701, quantity: 1 }
  const orderId = await ask('newcomer', wordsAndMember, order)
  runStaffDuties()
  expect([await standing('newcomer'), await cities()]).toEqual([3, []]) // the newcomer hasn't paid for the city yet
  await ask('newcomer', paymentConfirmationEndpoint, { prepayid: String(orderId) })
  runStaffDuties()
  expect([await standing('newcomer'), await cities()]).toMatchObject([2, [{ address: '浙江省-嘉兴市', status: 0 }]])
  expect(await ask('admin', statistics.findProvince, { provinceId: 330000 })).toContainEqual(
    expect.objectContaining({ nickName: '新用户1001', location: '浙江省-嘉兴市' }),
  )

  await ask('newcomer', programme.quitCityApplication, { id: [(await cities())[0]!.id], exitReason: '搬家了' })
  runStaffDuties()
  expect([await standing('newcomer'), await cities()]).toMatchObject([3, [{ status: 2 }]])
  const quits = await ask<{ data: Row[] }>('newcomer', programme.quitCityPageList)
  expect(quits.data).toMatchObject([{ amount: 300, refundResultName: '已退款' }])

  await ask('partner', programme.promotionSuperPartner)
  runStaffDuties()
  expect(await standing('partner')).toBe(1)
  stop()
})
