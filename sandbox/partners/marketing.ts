// the partner programme: who takes part, what each standing earns
import dayjs from 'dayjs'
import { getMyUrban } from '@/api/partners/commissions'
import {
  type CityApplication,
  type DistrictChoice,
  type EquityConfig,
  type QuitApplication,
  type RealNameRecord,
  type RegionNode,
  type SuperiorRemark,
  addMarketingRealname,
  auditCity,
  delMyCommentSuperior,
  equityConfigData,
  getAdress,
  getCityApplicationList,
  getCityList,
  getLivePreview,
  getMarketUserInfo,
  getMyCommentSuperior,
  getStatisticsListNumber,
  getTeamMemberList,
  getUserExtensionCode,
  getUserRealName,
  joinNowMarketing,
  joinNowMarketingConfigData,
  myCityList,
  ordinaryUserPageList,
  promotionSuperPartner,
  queryFranchiseFeeProduct,
  quitCityApplication,
  quitCityPageList,
  teamPageList,
  teamPerformance,
  updateMyCityList,
  userCustomExtensionCode,
  userRankPromotion,
  userTeamPageList,
} from '@/api/partners/programme'
import type { PlatformOrder } from '@/api/shopping/platformOrder'
import { checkoutCodeIsValid } from '@/api/shopping/shopping'
import * as statistics from '@/api/partners/statistics'
import type { PageQuery } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import { people, userOf, type Account } from '../accounts'
import { answer, pageOf, Refusal, Whole } from '../answers'
import { platformOrder } from '../orders/platformOrder'
import { IDENTITIES, boundTo, newcomers, teamOf, won, type Member } from './members'
import { regionsBelow } from '../home/regions'
import { onPaid } from '../orders/cashier'
import { world } from '../world'
import { now } from '../clock'

const PROMOTER = 3
const CITY = 2
const FEE = 300

function application(userId: Id, id: number, address: string[], more: Partial<CityApplication> = {}) {
  const user = userOf(userId)!
  const payChannel = more.payChannel ?? 1
  return {
    id,
    userId,
    orderNo: `CS2026${id}`,
    realName: user.realName,
    nickName: user.nickName,
    amount: address.length * FEE,
    payChannel,
    payChannelName: payChannel === 2 ? '对公转账' : '微信',
    payTypeName: payChannel === 2 ? '线下支付' : '在线支付',
    auditResult: 0 as const,
    auditResultName: '待审核',
    phoneNumber: user.mobile,
    address,
    creteTime: '2026-11-18 10:20:31',
    ...more,
  }
}

const city = (id: number, address: string, codes: string, realName: string, year?: Id) => ({
  id,
  address,
  codes,
  realName,
  year,
  creteTime: '2026-03-05 09:12:00',
  status: 0,
})
const remark = (place: number, author: number, receiver: number) => ({
  id: 500 + place,
  author,
  receiver,
  userHeadImg: '',
  userNickName: userOf(author)!.nickName,
  receiveUserHeadImg: '',
  receiveUserNickName: userOf(receiver)!.nickName,
  commentContent: place ? `第${place}次沟通，回复及时，讲得清楚。` : '带着我跑了三家客户，受益很多！',
  commentAuditStatus: place % 3,
  creteTime: `2026-12-${String(20 - (place % 19)).padStart(2, '0')} 10:24:08`,
})

/** What has been said by users whose record does not tell it yet, and the referral codes of members. */
export const programme = world<{
  realNames: Record<Id, RealNameRecord>
  codes: Record<Id, string>
  applications: (CityApplication & { userId: Id })[]
  cities: Record<Id, ReturnType<typeof city>[]>
  quits: (QuitApplication & { userId: Id })[]
  remarks: (SuperiorRemark & { author: Id; receiver: Id })[]
  next: number
}>({
  full: () => ({
    realNames: {},
    codes: { 1005: 'A1b' },
    next: 8850,
    cities: {
      1005: [
        city(61, '浙江省-杭州市-西湖区', '330000-330100-330103', '欧阳若曦', 1),
        city(62, '江苏省-苏州市', '320000-320500', '欧阳若曦'),
      ],
    },
    quits: [],
    remarks: Array.from({ length: 25 }, (_, place) => remark(place, 1007, 1005)),
    applications: [
      application(1005, 8803, ['江苏省-苏州市-姑苏区'], { payChannel: 2 }),
      application(1005, 8802, ['浙江省-宁波市'], {
        payChannel: 2,
        auditResult: 2,
        auditResultName: '审核拒绝',
        auditExamine: '转账凭证看不清，请重新上传',
        cardNumber: '6222021202041701111',
        editTime: '2026-12-02 09:20:00',
      }),
      application(1005, 8801, ['浙江省-杭州市-西湖区'], {
        payTime: '2026-11-18 10:24:08',
        auditResult: 1,
        auditResultName: '审核通过',
        editTime: '2026-11-19 15:02:41',
      }),
      ...Array.from({ length: 24 }, (_, place) =>
        application(1007, 8700 + place, [`浙江省-温州市-${place ? `第${place}区` : '瓯海区'}`], {
          payChannel: place % 2 ? 1 : 2,
          auditResult: place < 3 ? 0 : 1,
          auditResultName: place < 3 ? '待审核' : '审核通过',
        }),
      ),
    ],
  }),
  empty: () => ({ realNames: {}, codes: {}, applications: [], cities: {}, quits: [], remarks: [], next: 8850 }),
})

/** Whose referral code this is: his own choice, or the one he was given. */
export const ownerOf = (code = '') =>
  people.users.find(({ userId, promotionCode }) => code && [promotionCode, programme.codes[userId]].includes(code))
answer(checkoutCodeIsValid, ({ code }) => {
  const promoter = ownerOf(code)
  return promoter ? { message: `推荐人：${promoter.nickName}` } : new Refusal(4003, '推荐码无效')
})

/** Different rates everywhere, so that a swapped field shows. */
const rates: Record<1 | 2 | 3, EquityConfig> = {
  1: { acommission1: 12, acommission2: 3, acommission3: 8 },
  2: { franchiseFee: 300, acommission1: 4, acommission2: 15, acommission3: 6, acommission4: 10 },
  3: { acommission1: 5, acommission2: 18, acommission3: 7, acommission4: 11 },
}
answer(equityConfigData, ({ type }) => rates[type] ?? new Refusal(500, '没有这种身份'))
/** One promoter has sold enough to rise without paying. */
answer(userRankPromotion, ({ type }, { user }) => ({
  promotion: user.role === (Number(type) === 1 ? 'promoter' : 'partner'),
}))
answer(promotionSuperPartner, (_, { user }) => (user.role === 'partner' ? null : new Refusal(500, '暂未达到晋升条件')))

export const realNameOf = (user: Account): RealNameRecord | undefined =>
  programme.realNames[user.userId] ??
  (user.authenticationStatus
    ? { cardName: user.realName, idNumber: '3301**********0028', mobile: user.mobile }
    : undefined)
answer(joinNowMarketingConfigData, (_, { user }) => {
  const known = realNameOf(user)
  return {
    authenticationStatus: known ? 1 : 0,
    cardName: known?.cardName ?? '',
    idNumber: known?.idNumber ?? '',
    mobile: known?.mobile ?? user.mobile,
  }
})
answer(addMarketingRealname, ({ userName, idCardNumber, mobileNumber }, { user }) => {
  programme.realNames[user.userId] = { cardName: userName, idNumber: idCardNumber, mobile: mobileNumber }
  return null
})
answer(joinNowMarketing, (_, { user }) => {
  if (user.standing) return new Refusal(500, '')
  if (!realNameOf(user)) return new Refusal(500, '请先完成实名认证')
  user.standing = PROMOTER
  return new Whole({ code: 200, message: '恭喜您成为推广达人', data: null })
})

// --- partner cities ---
const SKU = 7701
answer(queryFranchiseFeeProduct, () => [
  {
    id: 770,
    productSpecifications: [{ id: SKU, name: '城市合伙人', productCode: 'franchise_fee_city_1', productPrices: FEE }],
  },
])
answer(getUserRealName, (_, { user }) => realNameOf(user) ?? new Refusal(4011, '请先完成实名认证'))
/** Everybody's applications are for administrators; all others name themselves. */
answer(getCityApplicationList, (query, { user }) => {
  if ('userId' in query) {
    if (!sameId(query.userId, user.userId) && !user.admin) return new Refusal(403, '无权限访问')
    return pageOf(
      programme.applications.filter(({ userId }) => sameId(userId, query.userId)),
      query,
    )
  }
  if (!user.admin) return new Refusal(403, '无权限访问')
  const { auditResult, realName = '', phoneNumber = '', startTime, endTime } = query
  return pageOf(
    programme.applications.filter(
      row =>
        (auditResult === '' || row.auditResult === auditResult) &&
        `${row.realName} ${row.nickName}`.includes(realName) &&
        (row.phoneNumber ?? '').includes(phoneNumber) &&
        (!startTime || dayjs(row.creteTime) >= dayjs(startTime)) &&
        (!endTime || dayjs(row.creteTime) <= dayjs(endTime)),
    ),
    query,
  )
})
function file(user: Account, district: DistrictChoice[], more: Partial<CityApplication>) {
  const row = application(
    user.userId,
    programme.next++,
    district.map(({ text }) => text),
    { creteTime: now(), ...more },
  )
  programme.applications.unshift(row)
  return row
}
answer(statistics.cityApplication, ({ district, phoneNumber }, { user }) => {
  if (!district?.length || !district.every(({ value }) => value)) return new Refusal(500, '请先选择城市')
  const free = user.role === 'promoter'
  file(user, district, { payChannel: 2, phoneNumber, ...(free && { amount: 0 }) })
  return null
})
/** The order for the cities' fee, which files the application. */
export function franchiseOrder(user: Account, { district, skuId, quantity }: PlatformOrder) {
  if (Number(skuId) !== SKU || quantity !== district!.length) return new Refusal(500, '订单信息有误')
  const { orderId } = platformOrder(user.userId, '城市合伙人加盟费', FEE, quantity)
  file(user, district as DistrictChoice[], { orderId })
  return orderId
}
onPaid(orderId => {
  const row = programme.applications.find(other => String(other.orderId) === orderId)
  if (row) row.payTime = now()
})
answer(statistics.uploadingImg, ({ id, imgUrl, cardCode }, { user }) => {
  const row = programme.applications.find(other => sameId(other.id, id) && other.userId === user.userId)
  if (!row) return new Refusal(500, '没有找到这份申请')
  Object.assign(row, { imgUrl, cardNumber: cardCode })
  return null
})
answer(auditCity, ({ id, auditResult, auditExamine }, { user }) => {
  const row = programme.applications.find(other => sameId(other.id, id[0]))
  if (!user.admin || !row) return new Refusal(403, '无权限访问')
  if (row.auditResult) return new Refusal(500, '', '该申请已审核')
  Object.assign(row, {
    auditResult,
    auditResultName: auditResult === 1 ? '审核通过' : '审核拒绝',
    auditExamine,
    editTime: now(),
  })
  const applicant = userOf(row.userId)!
  if (auditResult === 1 && applicant.standing !== 1) applicant.standing = CITY
  return null
})

answer(getUserExtensionCode, (_, { user }) => {
  const code = programme.codes[user.userId]
  return code ? { code } : null
})
for (const endpoint of [userCustomExtensionCode, statistics.userCustomExtensionCode])
  answer(endpoint, ({ code }, { user }) => {
    const taken = Object.values(programme.codes).some(other => other.toLowerCase() === code.toLowerCase())
    if (taken || code === 'abc') return new Refusal(500, '该专属推荐码已被使用')
    return (programme.codes[user.userId] = code)
  })
answer(statistics.wxInvitationCode, (_, { origin }) => ({ url: `${origin}/files/invite_ewm.png` }))

/** A province without cities, and a city without districts, are among them. */
const below = (code: string): RegionNode[] =>
  regionsBelow(code).map(region => ({ name: region.name, addressCode: region.code, children: below(region.code) }))
answer(getAdress, () => [...below(''), { name: '钓鱼岛', addressCode: '900000' }])

answer(getMarketUserInfo, (_, { user }) => {
  const [direct, indirect] = [won(user.userId), won(user.userId, true)]
  const [today, todayIndirect] = [newcomers(direct).length, newcomers(indirect).length]
  return {
    standing: user.standing,
    admin: !!user.admin,
    status: 0,
    headImg: user.headImg,
    nickName: user.nickName,
    number: String(user.number),
    mobile: user.mobile,
    userTotalNumber: direct.length + indirect.length,
    totalDirectNumber: direct.length,
    totalIndirectNumber: indirect.length,
    userTodayNumber: today + todayIndirect,
    todayDirectNumber: today,
    todayIndirectNumber: todayIndirect,
    ...(user.admin && { totalNumber: direct.length + indirect.length, todayNumber: today + todayIndirect }),
  }
})
answer(getLivePreview, (_, { origin }) => [
  {
    id: 1,
    coverPictureImg: `${origin}/files/goods/camera-violet.png`,
    posterImg: `${origin}/files/live_ewm.png`,
    title: '从零开始带货：第一单怎么来',
    compereName: '许知夏',
    anchorName: '欧阳若曦',
    // the next Saturday, or on a Saturday the Tuesday after it
    anchorTime: dayjs()
      .day(dayjs().day() < 6 ? 6 : 9)
      .format('M月D日 19:00'),
  },
])

// --- teams, remarks ---
const rowOf = (member: Member) => {
  const people = teamOf(member.userId)
  const standingName = IDENTITIES[member.standing]!
  return { ...member, standingName, userTotal: people.length, todayUserTotal: newcomers(people).length }
}
const rowsOf = (members: Member[], { key = '', today, ...query }: PageQuery & { key?: string; today?: boolean }) =>
  pageOf(
    (today ? newcomers(members) : members)
      .filter(({ nickName, number, mobile }) => `${nickName} ${number} ${mobile}`.includes(key))
      .map(rowOf),
    query,
  )
const ofStanding = (members: Member[], standing: Id) =>
  members.filter(member => !Number(standing) || member.standing === Number(standing))
const denied = () => new Refusal(30001, '无权限访问')
answer(ordinaryUserPageList, ({ userId, ...query }, { user }) =>
  rowsOf(
    teamOf(userId || user.userId).filter(({ standing }) => !standing),
    query,
  ),
)
answer(getTeamMemberList, ({ userId, ...query }, { user }) => rowsOf(teamOf(userId || user.userId), query))
answer(userTeamPageList, ({ userId, ...query }) => rowsOf(teamOf(userId), query))
answer(teamPageList, ({ type, standing, ...query }, { user }) =>
  user.standing ? rowsOf(boundTo(ofStanding(teamOf(user.userId), standing), type === 2), query) : denied(),
)
answer(teamPerformance, ({ standing, puserId, ...query }, { user }) =>
  user.standing ? rowsOf(ofStanding(teamOf(puserId || user.userId), standing), query) : denied(),
)
answer(getStatisticsListNumber, ({ today, standing, userId }, { user }) => {
  const members = ofStanding(teamOf(userId || user.userId), standing)
  return (today ? newcomers(members) : members).length
})
answer(getMyCommentSuperior, ({ type, ...query }, { user }) =>
  pageOf(
    programme.remarks.filter(row => sameId(type ? row.receiver : row.author, user.userId)),
    query,
  ),
)
answer(delMyCommentSuperior, ({ id }, { user }) => {
  const row = programme.remarks.find(other => sameId(other.id, id) && other.author === user.userId)
  if (!row) return new Refusal(500, '没有找到这条点评')
  programme.remarks = programme.remarks.filter(other => other !== row)
  return null
})

// --- the cities that a partner holds ---
const citiesOf = (userId: Id) => (programme.cities[userId] ??= [])
for (const endpoint of [myCityList, getMyUrban])
  answer(endpoint, (_, { user }) =>
    citiesOf(user.userId)
      .filter(({ status }) => !status)
      .map(({ id, address, codes }) => {
        const [provinceName = '', cityName, countyName] = address.split('-')
        const [provinceId = '', cityId, countyId] = codes.split('-')
        return { id, provinceId, provinceName, cityId, cityName, countyId, countyName }
      }),
  )
answer(getCityList, (query, { user }) => pageOf(citiesOf(user.userId), query))
answer(updateMyCityList, ([{ district }], { user }) => {
  programme.cities[user.userId] = district.map(({ id, text, value }) => ({
    ...city(Number(id ?? programme.next++), text, value, user.realName),
  }))
  return null
})
answer(quitCityPageList, (query, { user }) =>
  pageOf(
    programme.quits.filter(({ userId }) => userId === user.userId),
    query,
  ),
)
answer(quitCityApplication, ({ id, exitReason, payeeBank, payeeCardNumber, payeeName }, { user }) => {
  const row = citiesOf(user.userId).find(other => sameId(other.id, id[0]))
  if (!row || row.status) return new Refusal(500, '', '该城市已在退出申请中')
  row.status = 1
  programme.quits.unshift({
    userId: user.userId,
    refundNo: `TC2026${programme.next++}`,
    auditResultName: '待审核',
    refundResultName: '待退款',
    realName: user.realName,
    nickName: user.nickName,
    mobile: user.mobile,
    amount: row.year ? FEE : 0,
    address: [row.address],
    exitReason,
    payeeBank,
    payeeCardNumber,
    payeeName,
    creteTime: now(),
  })
  return null
})
