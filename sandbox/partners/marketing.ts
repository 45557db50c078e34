// How users join the partner programme, reach a higher standing (rank), and become partners for cities or give cities back.
import dayjs from 'dayjs'
import { pull } from 'es-toolkit'
import * as plan from '@/api/partners/commissions'
import * as calls from '@/api/partners/programme'
import * as statistics from '@/api/partners/statistics'
import type { PlatformOrder } from '@/api/shopping/platformOrder'
import { checkoutCodeIsValid } from '@/api/shopping/shopping'
import { sameId, type Id } from '@/utils/text/id'
import { idNumberOf, certifyRealName } from '../account/profile'
import { userOf, type Account } from '../accounts'
import { answer, answerPage, requireFound, Refusal, RawAnswer, matchesSearch } from '../answers'
import { ago, createdBetween, now } from '../clock'
import { regionsBelow } from '../home/regions'
import { sendNotice } from '../messages/notices'
import { onOrderStateChanged, orderOf, moveOrderToState } from '../orders/orders'
import { createPlatformOrder } from '../orders/platformOrder'
import { findOwnRow } from '../ownRows'
import { nameAndPortraitOf } from '../shopping/catalogue'
import { createSandboxData } from '../sandboxData'
import { commissionsOf, PARTNERSHIP_PRICE_PER_CITY, sumSales } from './commissions'
import {
  type City,
  STANDING_CITY_PARTNER,
  citiesOf,
  STANDING_INTERNAL_PARTNER,
  makePartner,
  takeCityFromPartner,
  memberOf,
  ownerOfReferralCode,
  partnerProgramme,
  STANDING_PROMOTER,
} from './members'
import { createAccessRefusal } from './readableData'

const [WAITS, PASSED, REFUSED] = [0, 1, 2] as const
const RESULTS = ['待审核', '审核通过', '审核拒绝'] as const
const [WECHAT, TRANSFER] = [1, 2] as const

type Application = calls.CityApplication & { userId: Id; district: calls.DistrictChoice[]; mailbox?: string }
function application(
  id: number,
  userId: Id,
  district: calls.DistrictChoice[],
  more: Partial<Application> = {},
): Application {
  const { realName = '', nickName, mobile: phoneNumber } = userOf(userId)!
  const { payChannel = TRANSFER, auditResult = WAITS } = more
  return {
    id,
    userId,
    district,
    realName,
    nickName,
    phoneNumber,
    payChannel,
    auditResult,
    orderNo: `CS2026${id}`,
    address: district.map(({ text }) => text),
    amount: district.length * PARTNERSHIP_PRICE_PER_CITY,
    payChannelName: payChannel === TRANSFER ? '对公转账' : '微信',
    payTypeName: payChannel === TRANSFER ? '线下支付' : '在线支付',
    auditResultName: RESULTS[auditResult],
    creteTime: now(),
    ...more,
  }
}
const remark = (id: number, days: number, commentContent: string, commentAuditStatus = 1) => {
  return { id, commentContent, commentAuditStatus, creteTime: ago(days), author: 1007, receiver: 1005 }
}
/** The applications of members, and their comments about each other. */
export const partnerRequests = createSandboxData<{
  applications: Application[]
  /** City partners who have applied to become internal partners. */
  risers: Id[]
  signatures: Record<Id, string>
  remarks: ReturnType<typeof remark>[]
}>(() => ({
  risers: [],
  signatures: {},
  remarks: [
    remark(503, 3, '新人培训安排得很细，第一周就出了单。', 0),
    remark(502, 24, '遇到客户退款，帮我把话术理清楚了。'),
    remark(501, 80, '回复及时，讲得清楚。'),
    remark(500, 150, '带着我跑了三家客户，受益很多！'),
  ],
  applications: [
    application(8803, 1005, [{ text: '江苏省-无锡市-梁溪区', value: '320000-320200-320201' }], { creteTime: ago(1) }),
    application(8802, 1005, [{ text: '浙江省-宁波市', value: '330000-330200' }], {
      auditResult: REFUSED,
      auditExamine: '转账凭证看不清，请重新上传',
      cardNumber: '6222021202041701111',
      creteTime: ago(24),
      editTime: ago(23),
    }),
    application(8801, 1005, [{ text: '浙江省-杭州市-西湖区', value: '330000-330100-330103' }], {
      payChannel: WECHAT,
      auditResult: PASSED,
      creteTime: ago(292),
      payTime: ago(292),
      editTime: ago(290),
    }),
  ],
}))

answer(checkoutCodeIsValid, ({ code }) => {
  const promoter = ownerOfReferralCode(code)
  return promoter ? { message: `推荐人：${promoter.nickName}` } : new Refusal(4003, '推荐码无效')
})

// --- the user's identity ---
const identityOf = (user: Account) => {
  const { authenticationStatus, realName = '', mobile } = user
  return { authenticationStatus, cardName: realName, idNumber: idNumberOf(user), mobile }
}
answer(calls.getUserRealName, (_, { user }) =>
  user.authenticationStatus ? identityOf(user) : new Refusal(4011, '请先完成实名认证'),
)
answer(calls.joinNowMarketingConfigData, (_, { user }) => identityOf(user))
answer(calls.addMarketingRealname, ({ userName, idCardNumber }, { user }) =>
  certifyRealName(user, userName, idCardNumber),
)
answer(plan.addRealnameForSignatureImg, ({ signatureImg, cardName, idNumber }, { user }) => {
  if (!/^\d{17}[\dX]$/i.test(idNumber)) return new Refusal(4003, '身份信息核验未通过')
  certifyRealName(user, cardName, idNumber)
  partnerRequests.signatures[user.userId] = signatureImg
})
answer(plan.fillSignatureImg, ({ signatureImg }, { user }) => {
  partnerRequests.signatures[user.userId] = signatureImg
})

// --- becoming a promoter, and moving up to a higher partner role ---
answer(plan.activationPromotion, (_, { user }) => {
  if (!partnerRequests.signatures[user.userId]) return new Refusal(500, '请先签名')
  if (user.partner) return new Refusal(6000, '您已激活')
  makePartner(user, [])
})
answer(calls.joinNowMarketing, (_, { user }) => {
  if (user.standing) return new Refusal(500, '')
  if (!user.authenticationStatus) return new Refusal(500, '请先完成实名认证')
  makePartner(user, [])
  return new RawAnswer({ code: 200, message: '恭喜您成为推广达人', data: null })
})
/** Members who have sold products for this many yuan can reach the next higher role without paying a fee. */
const SALES_FOR_PROMOTION = 1000
const canRise = ({ userId, standing }: Account, from: number) =>
  standing === from && sumSales(commissionsOf(userId)) >= SALES_FOR_PROMOTION
answer(calls.userRankPromotion, ({ type }, { user }) => ({
  promotion: canRise(user, Number(type) === 1 ? STANDING_PROMOTER : STANDING_CITY_PARTNER),
}))
answer(calls.promotionSuperPartner, (_, { user }) => {
  if (!canRise(user, STANDING_CITY_PARTNER)) return new Refusal(500, '暂未达到晋升条件')
  if (!partnerRequests.risers.includes(user.userId)) partnerRequests.risers.push(user.userId)
})
function makeInternalPartner(userId: Id) {
  partnerRequests.risers = partnerRequests.risers.filter(id => id !== userId)
  userOf(userId)!.standing = STANDING_INTERNAL_PARTNER
  notifyMember(userId, '晋升申请审核通过', '您已成为内部合伙人')
}

// --- applying for cities ---
const SKU = 7701
answer(calls.queryFranchiseFeeProduct, () => [
  {
    id: 770,
    productSpecifications: [
      { id: SKU, name: '城市合伙人', productCode: 'franchise_fee_city_1', productPrices: PARTNERSHIP_PRICE_PER_CITY },
    ],
  },
])
/** Administrators read the applications of all users. Other users must send their own `userId`, and get only their own applications. */
answerPage(calls.getCityApplicationList, (query, { user }) => {
  const rows = partnerRequests.applications.filter(({ district }) => district.length)
  if ('userId' in query && (user.admin || sameId(query.userId, user.userId)))
    return rows.filter(({ userId }) => sameId(userId, query.userId))
  if (!user.admin || 'userId' in query) return createAccessRefusal()
  const { auditResult, realName = '', phoneNumber = '', startTime, endTime } = query
  const isInPeriod = createdBetween(startTime, endTime)
  return rows.filter(
    row =>
      (auditResult === '' || row.auditResult === auditResult) &&
      matchesSearch(realName, row.realName, row.nickName) &&
      matchesSearch(phoneNumber, row.phoneNumber) &&
      isInPeriod({ createTime: row.creteTime }),
  )
})
/**
 * Returns an error message if one of these cities is taken, otherwise undefined. A city is taken when a user other than `owner` has this
 * region, a part of it or a region around it. It is also taken when he has paid for such a region and waits for the decision.
 */
function obstacleOf(district: calls.DistrictChoice[], owner: Id = '') {
  const paid = partnerRequests.applications.filter(row => row.payTime && !row.auditResult)
  const taken = [
    ...partnerProgramme.cities.filter(({ status }) => status < 2),
    ...paid.flatMap(({ userId, district }) => district.map(({ value: codes }) => ({ userId, codes }))),
  ].flatMap(({ userId, codes }) => (sameId(userId, owner) ? [] : codes))
  const takenDistrict = district.find(({ value }) =>
    taken.some(codes => `${value}-`.startsWith(`${codes}-`) || codes.startsWith(`${value}-`)),
  )
  return takenDistrict && `${takenDistrict.text}已有合伙人`
}
/** Makes a user the partner for the cities in `district`. Returns a refusal if another partner already has one of these cities. */
export function makeCityPartner(member: Account, district: calls.DistrictChoice[]) {
  const reason = obstacleOf(district, member.userId)
  return reason ? new Refusal(500, reason) : makePartner(member, district)
}
function fileApplication({ userId }: Account, district: calls.DistrictChoice[], more: Partial<Application>) {
  const reason = obstacleOf(district)
  if (reason) return new Refusal(500, reason)
  partnerRequests.applications.unshift(application(partnerProgramme.next++, userId, district, more))
}
answer(statistics.cityApplication, ({ district, phoneNumber }, { user }) => {
  if (!district?.length || !district.every(({ value }) => value)) return new Refusal(500, '请先选择城市')
  return fileApplication(user, district, { phoneNumber, ...(canRise(user, STANDING_PROMOTER) && { amount: 0 }) })
})
/** Creates an application for cities, and the order with which the user pays the fee. */
export function createCityPartnerOrder(user: Account, { district, skuId, quantity }: PlatformOrder) {
  if (Number(skuId) !== SKU || quantity !== district!.length) return new Refusal(500, '订单信息有误')
  const cities = district as calls.DistrictChoice[]
  const obstacle = () => obstacleOf(cities)
  const reason = obstacle()
  if (reason) return new Refusal(500, reason)
  const { orderId } = createPlatformOrder(user.userId, '城市合伙人加盟费', PARTNERSHIP_PRICE_PER_CITY, quantity, {
    obstacle,
  })
  fileApplication(user, cities, { orderId, payChannel: WECHAT })
  return orderId
}
onOrderStateChanged(({ orderId, orderStatus }) => {
  const row = partnerRequests.applications.find(other => sameId(other.orderId, orderId))
  if (row && !row.auditResult && orderStatus === 110)
    partnerRequests.applications = partnerRequests.applications.filter(other => other !== row)
  if (row && orderStatus === 200) row.payTime = now()
})
answer(statistics.uploadingImg, ({ id, imgUrl, cardCode }, { user }) => {
  const row = requireFound(findOwnRow(partnerRequests.applications, id, user), '没有找到这份申请', 500)
  Object.assign(row, { imgUrl, cardNumber: cardCode })
})
const notifyMember = (userId: Id, title: string, text: string) =>
  sendNotice(Number(userId), 11, title, text, '/pages_invoice/marketingCenter/marketingCenter')
/**
 * Accepts or rejects a user's application to become a partner. If the application is accepted, the user gets the role and the cities that
 * he has applied for. Otherwise his fee is refunded, or his unpaid order is cancelled.
 */
function settleCities(row: Application, auditResult: 1 | 2, auditExamine = '') {
  Object.assign(row, { auditResult, auditExamine, auditResultName: RESULTS[auditResult], editTime: now() })
  if (auditResult === PASSED) makePartner(memberOf(row.userId)!, row.district, Number(row.amount) > 0)
  else if (row.orderId) moveOrderToState(row.payTime ? 310 : 110)(orderOf(row.orderId)!)
  notifyMember(row.userId, `合伙人申请${RESULTS[auditResult]}`, row.address.join('、') || '销售顾问')
}
answer(calls.auditCity, ({ id, auditResult, auditExamine }, { user }) => {
  const row = partnerRequests.applications.find(other => sameId(other.id, id[0]))
  if (!user.admin || !row) return createAccessRefusal()
  // only applications with an `orderId` are paid in the app; for the others, the administrator himself checks whether the bank transfer has
  // arrived
  const obstacle = row.orderId && !row.payTime ? '该申请尚未付款' : obstacleOf(row.district, row.userId)
  const reason = row.auditResult ? '该申请已审核' : auditResult === PASSED && obstacle
  if (reason) return new Refusal(500, '', reason)
  settleCities(row, auditResult, auditExamine)
})
// The partner plan and the marketing centre use different endpoints for the same applications. In the partner plan, an application without
// cities is for the position of a sales consultant.
answer(
  plan.partnershipApplication,
  ({ mobilePhoneNumber: phoneNumber, emailAddress: mailbox, district = [] }, { user }) =>
    user.partner
      ? fileApplication(user, district, { phoneNumber, mailbox, amount: 0 })
      : new Refusal(500, '您尚未激活'),
)
const regionOf = ({ text, value }: calls.DistrictChoice) => {
  const [provinceName = '', cityName = '', countyName] = text.split('-')
  const [provinceId = '', cityId, countyId] = value.split('-')
  return { provinceId, provinceName, cityId, cityName, countyId, countyName }
}
answerPage(plan.getUrbanManagement, (_, { user }) =>
  partnerRequests.applications
    .filter(({ userId }) => userId === user.userId)
    .map(({ mailbox = '', phoneNumber = '', auditExamine, ...row }) => ({
      ...row,
      mailbox,
      phoneNumber,
      standingName: row.district.length ? '城市合伙人' : '销售顾问',
      auditUserName: row.editTime && '顾明',
      detailList: row.district.map(region => ({
        ...regionOf(region),
        auditResult: ['待审核', '通过', '不通过'][row.auditResult]!,
        auditExamine,
      })),
    })),
)

// --- the cities of a partner ---
for (const endpoint of [calls.myCityList, plan.getMyUrban])
  answer(endpoint, (_, { user }) =>
    citiesOf(user.userId)
      .filter(({ status }) => !status)
      .map(({ id, address, codes }) => ({ id, ...regionOf({ text: address, value: codes }) })),
  )
answerPage(calls.getCityList, (_, { user }) =>
  partnerProgramme.cities
    .filter(({ userId }) => userId === user.userId)
    .map(row => ({ ...row, realName: user.realName! })),
)
/**
 * Replaces the cities of a partner. The first city in the request becomes his main city. A city that he already had keeps the date on which
 * he got it.
 */
answer(calls.updateMyCityList, ([{ district }], { user }) => {
  const isHeld = ({ userId, status }: City) => userId === user.userId && !status
  const formerCities = partnerProgramme.cities.filter(isHeld)
  const reason = obstacleOf(district, user.userId)
  if (reason) return new Refusal(500, reason)
  const newCities = district.map(({ id = partnerProgramme.next++, text: address, value: codes }) => ({
    userId: user.userId,
    creteTime: now(),
    status: 0 as const,
    ...formerCities.find(row => sameId(row.id, id)),
    id: Number(id),
    address,
    codes,
  }))
  partnerProgramme.cities = [...newCities, ...partnerProgramme.cities.filter(row => !isHeld(row))]
})
answerPage(calls.quitCityPageList, (_, { user }) =>
  partnerProgramme.cities.flatMap(({ userId, quit }) => (userId === user.userId && quit ? [quit] : [])),
)
answer(calls.quitCityApplication, ({ id, year: _, ...form }, { user }) => {
  const ownCity = citiesOf(user.userId).find(other => sameId(other.id, id[0]) && !other.status)
  const city = requireFound(ownCity, new Refusal(500, '', '该城市已在退出申请中'))
  city.status = 1
  const { realName = '', nickName, mobile = '' } = user
  city.quit = {
    ...form,
    realName,
    nickName,
    mobile,
    refundNo: `TC2026${partnerProgramme.next++}`,
    auditResultName: '待审核',
    refundResultName: city.year ? '待退款' : '无需退款',
    amount: city.year ? PARTNERSHIP_PRICE_PER_CITY : 0,
    address: [city.address],
    creteTime: now(),
  }
})
function acceptExit(city: City) {
  const paidBack = city.year && { refundResultName: '已退款', payTime: now() }
  Object.assign(city.quit!, { auditResultName: '审核通过', editTime: now() }, paidBack)
  takeCityFromPartner(city)
  notifyMember(city.userId, '退出城市审核通过', city.address)
}

/** Lets the platform's staff decide all applications that cost nothing, are paid, or contain a photo of the bank transfer. */
export function decidePartnerApplications() {
  for (const row of partnerRequests.applications)
    if (row.auditResult === WAITS && (!row.amount || row.payTime || row.imgUrl)) {
      const reason = obstacleOf(row.district, row.userId)
      settleCities(row, reason ? REFUSED : PASSED, reason)
    }
  for (const city of partnerProgramme.cities) if (city.status === 1) acceptExit(city)
  partnerRequests.risers.forEach(makeInternalPartner)
}

// --- referral codes ---
answer(calls.getUserExtensionCode, (_, { user }) => {
  const code = partnerProgramme.codes[user.userId]
  return code ? { code } : null
})
for (const endpoint of [calls.userCustomExtensionCode, statistics.userCustomExtensionCode])
  answer(endpoint, ({ code }, { user }) => {
    const taken = Object.values(partnerProgramme.codes).some(other => other.toLowerCase() === code.toLowerCase())
    if (taken || code === 'abc') return new Refusal(500, '该专属推荐码已被使用')
    return (partnerProgramme.codes[user.userId] = code)
  })
answer(statistics.wxInvitationCode, (_, { origin }) => ({ url: `${origin}/files/invite_ewm.png` }))

/** The regions below a region, as a tree. Some provinces have no cities, and some cities have no districts. */
const regionTree = (code: string): calls.RegionNode[] =>
  regionsBelow(code).map(region => ({ name: region.name, addressCode: region.code, children: regionTree(region.code) }))
answer(calls.getAdress, () => [...regionTree(''), { name: '钓鱼岛', addressCode: '900000' }])

answer(calls.getLivePreview, (_, { origin }) => [
  {
    id: 1,
    coverPictureImg: `${origin}/files/goods/film-violet.png`,
    posterImg: `${origin}/files/live_ewm.png`,
    title: '从零开始带货：第一单怎么来',
    compereName: '许知夏',
    anchorName: '欧阳若曦',
    // the live stream is on the next Saturday; if today is Saturday, it is on the following Tuesday
    anchorTime: dayjs()
      .day(dayjs().day() < 6 ? 6 : 9)
      .format('M月D日 19:00'),
  },
])

// --- comments of members about their superiors ---
answerPage(calls.getMyCommentSuperior, ({ type }, { user }) =>
  partnerRequests.remarks
    .filter(row => sameId(type ? row.receiver : row.author, user.userId))
    .map(row => {
      const [author, receiver] = [nameAndPortraitOf(row.author), nameAndPortraitOf(row.receiver)]
      return {
        ...row,
        userNickName: author.nickName,
        userHeadImg: author.headImg,
        receiveUserNickName: receiver.nickName,
        receiveUserHeadImg: receiver.headImg,
      }
    }),
)
answer(calls.delMyCommentSuperior, ({ id }, { user }) => {
  const isHis = (row: { id: Id; author: Id }) => sameId(row.id, id) && row.author === user.userId
  pull(partnerRequests.remarks, [requireFound(partnerRequests.remarks.find(isHis), '没有找到这条点评', 500)])
})
