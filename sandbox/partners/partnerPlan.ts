// the members of the partner plan as their superiors and the administrators look them up
import dayjs from 'dayjs'
import {
  type PartnerTotals,
  type PartnershipApplicationRecord,
  activationPromotion,
  addRealnameForSignatureImg,
  fillSignatureImg,
  getActivityAssistDetail,
  getGeneralAgentTotalByManager,
  getInviteAndRedPacket,
  getInviteRedEnvelope,
  getStorePageList,
  getStoreStatusList,
  getTeamData,
  getUrbanManagement,
  partnershipApplication,
  partnershipPlan,
} from '@/api/partners/commissions'
import {
  type InvitedUser,
  type MemberFilter,
  type SetIdentityRequest,
  type TeamMemberEntry,
  addRealnameForOther,
  checkoutUserCodeFun,
  getAllUserListByAdmin,
  getClassPremium,
  getCurrentStatusLevel,
  getFansInfo,
  getHotProductList,
  getLoginUserStanding,
  getMarketingStandingConfig,
  getMemberList,
  getMyFans,
  getPlatformData,
  getRootIdSubordinateUser,
  getRootIdUserInfo,
  getSalesGradeType,
  getShortReportList,
  getStatisticsData,
  getTeamHomeTotalData,
  getTeamManagement,
  getTodayShortReportTotal,
  getUserCityPartner,
  setUserldentity,
  transactionDataInfo,
} from '@/api/partners/members'
import { sumYuan } from '@/utils/text/text'
import { sameId, type Id } from '@/utils/text/id'
import { people, userOf, type Account } from '../accounts'
import { answer, pageOf, Refusal } from '../answers'
import { walletOf } from './commissions'
import { ownerOf, programme, team } from './marketing'
import { world } from '../world'

const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss')

const IDENTITIES = ['普通用户', '内部合伙人', '城市合伙人', '推广达人']
answer(getMarketingStandingConfig, () => [1, 2, 3].map(id => ({ id, name: IDENTITIES[id]! })))
answer(getMemberList, () =>
  ['普通会员', '体验会员', '月度会员', '年度会员'].map((name, place) => ({ id: place + 1, name })),
)
answer(getLoginUserStanding, (_, { user }) => ({ userId: user.userId }))

interface Application extends PartnershipApplicationRecord {
  userId: Id
}
const application = (userId: Id, place: number): Application => ({
  userId,
  standingName: '城市合伙人',
  phoneNumber: userOf(userId)!.mobile,
  mailbox: place % 2 ? '' : 'partner@example.com',
  creteTime: dayjs().subtract(place, 'week').format('YYYY-MM-DD 10:20:31'),
  auditUserName: place ? '顾明' : '',
  editTime: place ? dayjs().subtract(place, 'week').add(1, 'day').format('YYYY-MM-DD 15:02:41') : '',
  detailList: [
    { provinceName: '浙江省', cityName: '杭州市', countyName: '西湖区', auditResult: place ? '通过' : '待审核' },
    ...(place % 3 === 1
      ? [{ provinceName: '江苏省', cityName: '苏州市', auditResult: '不通过', auditExamine: '该城市已有合伙人' }]
      : []),
  ],
})
/** What partners have asked for, signed, and made of their members. */
export const plan = world<{
  applications: Application[]
  signatures: Record<Id, string>
  verified: Record<Id, string>
  identities: Record<Id, SetIdentityRequest>
}>({
  full: () => ({
    applications: Array.from({ length: 25 }, (_, place) => application(1005, place)),
    signatures: {},
    verified: {},
    identities: {},
  }),
  empty: () => ({ applications: [], signatures: {}, verified: {}, identities: {} }),
})

// --- the members of the plan ---
type Member = InvitedUser & TeamMemberEntry & { level: number }
const seeded = (): Member[] =>
  team.map((row, place) => {
    const made = plan.identities[row.userId]
    const standing = made ? ('district' in made ? 2 : 3) : row.standing
    const name = plan.verified[row.userId] ?? (place % 2 ? row.nickName : undefined)
    return {
      id: row.userId,
      nickName: row.nickName,
      number: row.number,
      mobile: row.mobile,
      vip: place % 3 === 0,
      level: (place % 4) + 1,
      authenticationStatus: name ? 1 : 0,
      cardName: name,
      username: name,
      standing,
      standingName: IDENTITIES[standing]!,
      totalCommission: row.commission,
      todayCommission: row.todayCommission,
      fansNumber: row.userTotal,
      fansNumberToday: row.todayUserTotal,
      todayUserTotal: row.todayUserTotal,
      parentId: place ? team[place - 1]!.userId : undefined,
      parentNumber: place ? team[place - 1]!.number : undefined,
      parentMobile: place ? team[place - 1]!.mobile : undefined,
      realName: place ? team[place - 1]!.nickName : '',
      gradeName: ['', '金牌', '银牌'][place % 3],
      userCode: `C${row.userId}`,
      puserCode: standing === 3 ? 'C1005' : undefined,
      createTime: dayjs().subtract(place, 'day').format('YYYY-MM-DD 09:24:08'),
    }
  })
/** Who has registered by the invitation of this user. */
const registered = (inviter: Account): Member[] =>
  people.users
    .filter(user => ownerOf(user.invitedWith) === inviter)
    .map(({ userId: id, nickName, number, mobile, authenticationStatus, joined }) => ({
      id,
      nickName,
      number: String(number),
      mobile,
      level: 1,
      authenticationStatus,
      standing: 0,
      standingName: IDENTITIES[0]!,
      totalCommission: 0,
      todayCommission: 0,
      fansNumber: 0,
      fansNumberToday: 0,
      todayUserTotal: 0,
      createTime: joined!,
    }))

function matching(
  {
    key = '',
    name = '',
    mobile = '',
    number = '',
    startTime,
    endTime,
    timeSort,
    memberlevel = [],
    ...more
  }: Partial<MemberFilter> & { standing?: unknown },
  user: Account,
) {
  const month = String(more.new) === 'true' && now().slice(0, 7)
  const rows = [...registered(user), ...seeded()].filter(
    row =>
      `${row.nickName} ${row.cardName ?? ''} ${row.mobile}`.includes(key) &&
      row.nickName.includes(name) &&
      row.mobile.includes(mobile) &&
      row.number.includes(number) &&
      (!month || row.createTime.startsWith(month)) &&
      (!startTime || row.createTime >= startTime) &&
      (!endTime || row.createTime <= endTime) &&
      (!more.standing || row.standing === Number(more.standing)) &&
      (!memberlevel.length || memberlevel.map(Number).includes(row.level)),
  )
  return timeSort === 1 ? rows.reverse() : rows
}
const INDIRECT = 7
answer(getMyFans, (query, { user }) => {
  const rows = matching(query, user)
  return pageOf(query.type === 1 ? rows : rows.slice(0, INDIRECT), query)
})
answer(getTeamManagement, (query, { user }) => {
  const rows = matching(query, user)
  return pageOf(Number(query.userId) ? rows.slice(0, 4) : rows, query)
})
answer(getAllUserListByAdmin, (query, { user }) =>
  user.admin ? pageOf(matching(query, user), query) : new Refusal(30001, '无权限访问'),
)

// --- giving a member an identity ---
const codeOf = ({ standing }: Account) => ['', 'D001', 'D002', 'D003'][standing] ?? ''
answer(getCurrentStatusLevel, (_, { user }) => ({
  statusLevelResponses: [
    { name: '城市合伙人', code: 'D002' },
    { name: '销售顾问', code: 'D003' },
  ].slice(user.standing === 2 ? 1 : 0, user.standing ? 2 : 0),
  standing: user.standing,
  standingCode: codeOf(user),
  userCode: user.standing ? `C${user.userId}` : '',
}))
const memberOf = (id: Id) => seeded().find(row => sameId(row.id, id))
answer(getFansInfo, ({ userId }) => {
  const row = memberOf(userId)
  if (!row) return new Refusal(500, '没有找到该成员')
  const { id, mobile, standing, puserCode, authenticationStatus } = row
  return { id, mobile, mail: '', standing, puserCode, authenticationStatus, grade: standing === 3 ? 2 : 0 }
})
const PARTNER_CODES = ['C1005', 'C1088', 'C2036']
answer(getUserCityPartner, ({ userCode }) => PARTNER_CODES.filter(code => code.includes(userCode)))
answer(checkoutUserCodeFun, ({ code }) => PARTNER_CODES.includes(code))
const GRADES = ['金牌顾问', '银牌顾问', '铜牌顾问']
answer(getSalesGradeType, () => GRADES.map((text, place) => ({ text, values: `XS0${place + 1}`, sort: place + 1 })))
/** Other rates for each grade, so that those of another one show. */
const ratesOf = (grade: number, more = 0) =>
  [50, 20, 10].map((rate, kind) => ({ saleBusinessType: kind + 1, commissionAmount: rate - grade * 2 + more }))
answer(getClassPremium, ({ grade }) => ({
  teamGradeList: ratesOf(grade),
  currentTeamGradeList: ratesOf(grade, 5),
  consumerName: '消费类',
  exploitName: '爆品类',
  practiceName: '执业类',
}))
const isBelow = (user: Account, id: Id) => user.standing > 0 && !!memberOf(id)
answer(addRealnameForOther, ({ cardName, userId }, { user }) => {
  if (!isBelow(user, userId)) return new Refusal(30001, '无权限访问')
  if (memberOf(userId)!.authenticationStatus) return new Refusal(4002, '该用户已完成实名认证')
  plan.verified[userId] = cardName
  return null
})
answer(setUserldentity, (sent, { user }) => {
  const id = sent.saleConsultantUserId
  if (!isBelow(user, id)) return new Refusal(30001, '无权限访问')
  if (!memberOf(id)!.authenticationStatus) return new Refusal(4011, '请先完成实名认证')
  const caps = ratesOf(0, 5)
  if ('list' in sent && sent.list.some((row, kind) => !(Number(row.commissionAmount) <= caps[kind]!.commissionAmount)))
    return new Refusal(500, '佣金比例超出上限')
  plan.identities[id] = sent
  return null
})

// --- becoming a partner ---
answer(addRealnameForSignatureImg, ({ signatureImg, cardName, idNumber }, { user }) => {
  if (!signatureImg) return new Refusal(500, '签名不能为空')
  if (user.authenticationStatus === 1) return new Refusal(4002, '您已完成实名认证，不能重复提交')
  if (!/^\d{17}[\dX]$/i.test(idNumber)) return new Refusal(4003, '身份信息核验未通过')
  Object.assign(user, { authenticationStatus: 1, realName: cardName })
  plan.signatures[user.userId] = signatureImg
  return null
})
answer(fillSignatureImg, ({ signatureImg }, { user }) => {
  if (!signatureImg) return new Refusal(500, '签名不能为空')
  plan.signatures[user.userId] = signatureImg
  return null
})
answer(activationPromotion, (_, { user }) => {
  if (!plan.signatures[user.userId]) return new Refusal(500, '请先签名')
  if (user.partner) return new Refusal(6000, '您已激活')
  Object.assign(user, { partner: 1, standing: user.standing || 3 })
  return null
})
answer(partnershipApplication, ({ mobilePhoneNumber, emailAddress, district }, { user }) => {
  if (!user.partner) return new Refusal(500, '您尚未激活')
  plan.applications.unshift({
    userId: user.userId,
    standingName: district ? '城市合伙人' : '销售顾问',
    phoneNumber: mobilePhoneNumber,
    mailbox: emailAddress,
    creteTime: now(),
    detailList: (district ?? []).map(({ text }) => {
      const [provinceName = '', cityName = '', countyName] = text.split('-')
      return { provinceName, cityName, countyName, auditResult: '待审核' }
    }),
  })
  return null
})
answer(getUrbanManagement, (query, { user }) =>
  pageOf(
    plan.applications.filter(({ userId }) => userId === user.userId),
    query,
  ),
)

// --- the home of the plan ---
const FIGURES = {
  user: 1,
  commission: 86,
  orderAmount: 640,
  userCity: 0.1,
  userConsultant: 0.2,
  userPromoter: 0.4,
  userVIP: 0.6,
  orderTeamVipAmount: 198,
  userEssay: 0.5,
  orderEssayAmount: 45,
  orderCustomizedAmount: 90,
  userCustomized: 0.1,
  userVIPFree: 0.3,
}
/** Figures of this many people. */
const totals = (total: number, today: number) =>
  Object.fromEntries(
    Object.entries(FIGURES).flatMap(([name, each]) => [
      [`${name}Today`, Math.round(today * each)],
      [`${name}Total`, Math.round(total * each)],
    ]),
  ) as PartnerTotals
const daily = (each: number) =>
  Array.from({ length: 15 }, (_, day) => ({
    dayTime: dayjs()
      .subtract(14 - day, 'day')
      .format('MM-DD'),
    commission: day % 5 === 3 ? undefined : Math.round(each * (2 + Math.sin(day))),
  }))
answer(partnershipPlan, (_, { user }) => {
  const rows = matching({}, user)
  const month = matching({ new: true }, user)
  const { totalCommission, withdrawnCommission } = walletOf(user.userId)
  return {
    totalInvite: rows.length + INDIRECT,
    monthNewInvite: month.length + Math.min(month.length, INDIRECT),
    totalCommission,
    monthNewCommission: walletOf(user.userId, now().slice(0, 7)).totalCommission,
    withdrawnCommission,
    myCity: programme.cities[user.userId]?.length ?? 0,
    teamManagement: rows.length,
    teamShow: user.standing === 1 || user.standing === 2,
    todayShow: user.standing > 0,
    admin: !!user.admin,
    standingCode: codeOf(user),
    consumerName: '消费类',
    exploitName: '爆品类',
    practiceName: '执业类',
    list: user.standing ? daily(36) : [],
  }
})
answer(getShortReportList, () =>
  ['苏晚晴成功邀请3位新用户', '顾北辰获得佣金128.00元', '程小满成为城市合伙人'].map(content => ({ content })),
)
answer(getTodayShortReportTotal, () => [{ content: '今日新增用户36人' }, { content: '新增订单18单' }])
answer(getTeamData, (_, { user }) => (user.standing ? { list: daily(90) } : null))
answer(getTeamHomeTotalData, () => totals(260, 12))
answer(getStatisticsData, (_, { user }) =>
  user.admin ? { ...totals(1820, 36), generalAgentEnterpriseId: 77 } : new Refusal(30001, '无权限访问'),
)
answer(getPlatformData, (_, { user }) => (user.admin ? totals(20860, 120) : new Refusal(30001, '无权限访问')))
answer(getGeneralAgentTotalByManager, (_, { user }) => ({ admin: !!user.admin, ...totals(640, 9) }))

const ROOTS = ['苏晚晴', '顾北辰', '程小满']
answer(getRootIdUserInfo, () => ROOTS.map((nickName, place) => ({ rootId: 11 + place, nickName })))
answer(getRootIdSubordinateUser, ({ rootId }) =>
  ['一组', '二组'].map((name, place) => ({
    rootId: Number(rootId) * 10 + place,
    nickName: `${ROOTS[Number(rootId) - 11] ?? ''}${name}`,
  })),
)
answer(transactionDataInfo, ({ rootId, teamId, startTime, endTime }) => {
  const orders = Array.from({ length: 12 }, (_, place) => ({
    root: 11 + (place % 3),
    team: (11 + (place % 3)) * 10 + (place % 2),
    orderNo: place === 3 ? undefined : `DD2026${String(8100 + place)}`,
    productSubject: ['VIP会员（年度）', '申论批改（90分冲刺套餐，含逐句点评与一对一答疑）', '集群办公'][place % 3]!,
    number: team[place]!.number,
    teamName: `${ROOTS[place % 3]}${place % 2 ? '二组' : '一组'}`,
    rootName: ROOTS[place % 3]!,
    promotionCodeTitle: place % 2 ? '推广码' : undefined,
    orderTypeName: '会员',
    promotionBusinessName: place % 4 ? undefined : '消费类',
    createTime: dayjs().format(`YYYY-MM-DD ${String(place + 8).padStart(2, '0')}:30:00`),
    actualPrice: place === 5 ? 0 : place === 6 ? undefined : 198 + place,
  })).filter(
    row =>
      (!rootId || row.root === Number(rootId)) &&
      (!teamId || row.team === Number(teamId)) &&
      row.createTime >= startTime &&
      row.createTime <= endTime,
  )
  return { list: orders, orderNumber: orders.length, orderAmount: sumYuan(orders.map(row => row.actualPrice)) }
})
answer(getHotProductList, () =>
  ['VIP会员（年度）', '申论批改', '萌宝预测', '集群办公', '劳动合同审查：从签订到解除的全流程风险把关'].map(
    (productSubject, place) => ({
      productId: 41 + place,
      productSubject,
      orderCount: 320 - place * 61,
      orderAmount: 63360 - place * 9800,
    }),
  ),
)

// --- friends who help, and the red packets for them ---
const friends = ['江予安', '苏见山', '宋晚舟', '唐知微', '叶知秋', '程小满', '顾北辰', '江临', '唐糖', '宋时雨', '许愿']
answer(getInviteAndRedPacket, (_, { user }) => ({
  inviteNumber: user.standing ? friends.length : 0,
  redPacketAmount: user.standing ? friends.length * 2 : 0,
}))
answer(getActivityAssistDetail, (query, { user }) =>
  pageOf(
    (user.standing ? friends : []).map((name, place) => ({
      id: 700 + place,
      headImg: '',
      ...(place === 1 ? { nickName: name } : { name }),
      createTime: dayjs().subtract(place, 'day').format('YYYY-MM-DD 19:12:00'),
    })),
    query,
  ),
)
answer(getInviteRedEnvelope, ({ type, ...query }, { user }) =>
  pageOf(
    (user.standing ? friends : []).slice(0, type === 2 ? friends.length : 3).map((name, place) => ({
      id: 800 + place,
      name,
      createTime: dayjs().subtract(place, 'day').format('YYYY-MM-DD 19:12:05'),
      ...(type === 2 ? { transactionAmount: place ? 2 : undefined } : { amount: 20, storeVersionName: '个人专业版' }),
    })),
    query,
  ),
)

// --- shops opened through them ---
const STATES = ['正常营业', '已过期', '待审核']
answer(getStoreStatusList, () => STATES.map((name, id) => ({ id, name })))
answer(getStorePageList, ({ isGuarantee, name, phone, status, storeName, isToday, ...query }) =>
  pageOf(
    team
      .map(({ nickName, number, mobile }, place) => ({
        img: '',
        storeName: `${nickName}的小店`,
        name: nickName,
        statusName: STATES[place % 3]!,
        payUserNumber: place % 4 ? number : '',
        memberlevel: place % 3,
        standingName: IDENTITIES[place % 4]!,
        parentNumber: '80261005',
        parentMobile: '13800000005',
        storeVersionName: ['个人专业版', '企业标准版'][place % 2]!,
        storeAmount: [365, 1980][place % 2]!,
        accountNumber: 2,
        aiAssistantNum: place,
        teamAccountNum: 0,
        marginAmount: place % 2 ? 500 : 0,
        createTime: dayjs().subtract(place, 'day').format('YYYY-MM-DD 10:24:08'),
        expirationDate: '2027-12-31',
        mobile,
      }))
      .filter(
        (row, place) =>
          (isGuarantee === null || !!row.marginAmount === isGuarantee) &&
          row.name.includes(name) &&
          row.parentMobile.includes(phone) &&
          (status === null || place % 3 === Number(status)) &&
          row.storeName.includes(storeName ?? '') &&
          (String(isToday) !== 'true' || !place),
      ),
    query,
  ),
)
