// the members of the partner plan as their superiors and the administrators look them up
import dayjs from 'dayjs'
import {
  type PartnerTotals,
  type PartnershipApplicationRecord,
  activationPromotion,
  addRealnameForSignatureImg,
  detailsApi,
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
import { portraitOf, userOf, type Account } from '../accounts'
import { answer, pageOf, Refusal } from '../answers'
import { helpers } from './activities'
import { commissionsOf, teamEntriesOf, walletOf } from './commissions'
import { programme } from './marketing'
import { IDENTITIES, isToday, joinedOf, memberById, newcomers, team, teamOf, won } from './members'
import { EDITIONS, personOf } from '../shopping/catalogue'
import { world } from '../world'
import { ago, now } from '../clock'

// Starts at 1 because standing 0 counts as no role in this file: checks such as `user.standing ? …
// : …` treat it as false.
answer(getMarketingStandingConfig, () => [1, 2, 3].map(id => ({ id, name: IDENTITIES[id]! })))
// The ids run from 1 to 4, the same range that `recordsOf` gives to `level`, so a chosen id can go
// straight into the `memberlevel` filter of `matching`.
answer(getMemberList, () =>
  ['普通会员', '体验会员', '月度会员', '年度会员'].map((name, place) => ({ id: place + 1, name })),
)
answer(getLoginUserStanding, (_, { user }) => ({ userId: user.userId }))

/**
 * The applicant's id is kept with the record because `getUrbanManagement` picks out a user's own
 * applications by it.
 */
interface Application extends PartnershipApplicationRecord {
  userId: Id
}
/**
 * Builds a sample application that is `place` weeks old. Place 0 is still waiting, so it has
 * neither auditor nor edit time; the others were decided one day after they were sent, e.g. place
 * 2 was sent 14 days ago and edited 13 days ago. Places 1, 4, 7 and so on get a second, rejected
 * city. The id must belong to an existing user, since the phone number is read from his account.
 */
const application = (userId: Id, place: number): Application => ({
  userId,
  standingName: '城市合伙人',
  phoneNumber: userOf(userId)!.mobile,
  mailbox: place % 2 ? '' : 'partner@example.com',
  creteTime: ago(place, 'week'),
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
  /**
   * Newest first: the samples grow older with their index, and `partnershipApplication` puts new
   * ones at the front.
   */
  applications: Application[]
  /**
   * The signature by user id. `activationPromotion` refuses a user who has no entry here.
   */
  signatures: Record<Id, string>
  /**
   * Real names that `addRealnameForOther` has recorded, by member id. `recordsOf` prefers them to
   * the name in the account.
   */
  verified: Record<Id, string>
  /**
   * The last identity request for each member, stored as it was sent. `recordsOf` derives the
   * member's standing from it, so the entry in `team` stays as it is.
   */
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
/**
 * Turns members into the rows that the lists show, laying the changes kept in `plan` over the
 * sample data. Rows are built afresh on each call, so a new name or identity shows at once. Many
 * sample values depend on the member's position in the whole `team`, not in `members`, so a person
 * looks the same in every filtered list.
 */
const recordsOf = (members: typeof team): Member[] =>
  members.map(row => {
    // The lookup is by object, so a copy or a member from elsewhere gets -1. The code below allows
    // for that: such a row has level 1, no parent, no VIP mark and no made-up name.
    const place = team.indexOf(row)
    const made = plan.identities[row.userId]
    // A request with a `district` makes the member a city partner (2), one without it a consultant
    // (3). With no request the member's own standing counts.
    const standing = made ? ('district' in made ? 2 : 3) : row.standing
    // A recorded name comes first, then the one in the account. If both are missing or empty,
    // members at odd places use their nickname and those at even places stay without a name. The
    // result also decides `authenticationStatus`, so the two can't contradict each other.
    const name =
      (plan.verified[row.userId] ?? userOf(row.userId)?.realName) || (place % 2 > 0 ? row.nickName : undefined)
    // The parent is simply the previous entry of `team`. Place 0 has none before it, and places 1,
    // 5, 9 and so on are left without one, so that rows with an empty parent occur as well.
    const parent = place > 0 && place % 4 !== 1 ? team[place - 1] : undefined
    const people = teamOf(row.userId)
    return {
      id: row.userId,
      nickName: row.nickName,
      number: row.number,
      mobile: row.mobile,
      vip: place % 3 === 0,
      level: Math.max(place % 4, 0) + 1,
      authenticationStatus: name ? 1 : 0,
      cardName: name,
      username: name,
      standing,
      standingName: IDENTITIES[standing]!,
      totalCommission: row.commission,
      todayCommission: row.todayCommission,
      fansNumber: people.length,
      fansNumberToday: newcomers(people).length,
      todayUserTotal: newcomers(people).length,
      parentId: parent?.userId,
      parentNumber: parent?.number,
      parentMobile: parent?.mobile,
      realName: parent?.nickName ?? '',
      gradeName: ['', '金牌', '银牌'][place % 3],
      userCode: `C${row.userId}`,
      puserCode: standing === 3 ? 'C1005' : undefined,
      createTime: joinedOf(row),
    }
  })
/**
 * Keeps the rows that meet all the given criteria. A text left out becomes '', which every string
 * includes, and the other criteria are skipped when empty. The filter works on finished rows, so
 * it sees names and standings changed through `plan`. Start and end are compared as text and are
 * both included; they need the same year-first format as `createTime`.
 */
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
  members: typeof team,
) {
  // Either false or the current month as 'YYYY-MM'. Going through `String` accepts both `true` and
  // 'true', as the flag may arrive as text.
  const month = String(more.new) === 'true' && now().slice(0, 7)
  // `key` is looked up in nickname, real name and mobile joined by spaces, so a hit in one of them
  // is enough, while `name`, `mobile` and `number` each have to match their own field.
  const rows = recordsOf(members).filter(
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
  // `reverse` changes the array in place, which is harmless here because `filter` has just created
  // it; the order of `team` is untouched.
  return timeSort === 1 ? rows.reverse() : rows
}
// A missing, zero or non-numeric `userId` falls back to the caller's own id.
answer(getMyFans, (query, { user }) =>
  pageOf(matching(query, won(Number(query.userId) || user.userId, query.type === 2)), query),
)
answer(getTeamManagement, (query, { user }) =>
  pageOf(matching(query, teamOf(Number(query.userId) || user.userId)), query),
)
answer(getAllUserListByAdmin, (query, { user }) =>
  user.admin ? pageOf(matching(query, team), query) : new Refusal(30001, '无权限访问'),
)

// --- giving a member an identity ---
const codeOf = ({ standing }: Account) => ['', 'D001', 'D002', 'D003'][standing] ?? ''
// The slice picks the identities on offer. Standing 2 gives slice(1, 2), just the consultant;
// standings 1 and 3 give slice(0, 2), both; standing 0 gives slice(0, 0), an empty list.
answer(getCurrentStatusLevel, (_, { user }) => ({
  statusLevelResponses: [
    { name: '城市合伙人', code: 'D002' },
    { name: '销售顾问', code: 'D003' },
  ].slice(user.standing === 2 ? 1 : 0, user.standing ? 2 : 0),
  standing: user.standing,
  standingCode: codeOf(user),
  userCode: user.standing ? `C${user.userId}` : '',
}))
/**
 * Looks a member up among the finished rows. The result of `memberById` is appended for people
 * outside `team`; someone who is in both is found in `team` first and so keeps the values that
 * depend on his place there.
 */
const memberOf = (id: Id) => recordsOf(team.concat(memberById(id) ?? [])).find(row => sameId(row.id, id))
answer(getFansInfo, ({ userId }) => {
  const row = memberOf(userId)
  if (!row) return new Refusal(500, '没有找到该成员')
  const { id, mobile, standing, puserCode, authenticationStatus } = row
  return { id, mobile, mail: '', standing, puserCode, authenticationStatus, grade: standing === 3 ? 2 : 0 }
})
const PARTNER_CODES = ['C1005', 'C1088', 'C2036']
// Searches by part of the code, unlike `checkoutUserCodeFun`, which wants the whole one: 'C1'
// finds C1005 and C1088 here but fails there. An empty text returns the full list.
answer(getUserCityPartner, ({ userCode }) => PARTNER_CODES.filter(code => code.includes(userCode)))
answer(checkoutUserCodeFun, ({ code }) => PARTNER_CODES.includes(code))
const GRADES = ['金牌顾问', '银牌顾问', '铜牌顾问']
answer(getSalesGradeType, () => GRADES.map((text, place) => ({ text, values: `XS0${place + 1}`, sort: place + 1 })))
/** Other rates for each grade, so that those of another one show. */
const ratesOf = (grade: number, more = 0) =>
  [50, 20, 10].map((rate, kind) => ({ saleBusinessType: kind + 1, commissionAmount: rate - grade * 2 + more }))
// The second list lies 5 above the first. For grade 1 they are 48, 18, 8 and 53, 23, 13.
answer(getClassPremium, ({ grade }) => ({
  teamGradeList: ratesOf(grade),
  currentTeamGradeList: ratesOf(grade, 5),
  consumerName: '消费类',
  exploitName: '爆品类',
  practiceName: '执业类',
}))
/**
 * Besides the caller's role this confirms that the member can be found. The two handlers below
 * must call it first, because they then read `memberOf(…)!` without another check.
 */
const isBelow = (user: Account, id: Id) => user.standing > 0 && !!memberOf(id)
answer(addRealnameForOther, ({ cardName, userId }, { user }) => {
  if (!isBelow(user, userId)) return new Refusal(30001, '无权限访问')
  if (memberOf(userId)!.authenticationStatus) return new Refusal(4002, '该用户已完成实名认证')
  plan.verified[userId] = cardName
  return null
})
// The identity comes last: the member must have a verified name, which `addRealnameForOther` can
// supply, before a request is accepted.
answer(setUserldentity, (sent, { user }) => {
  const id = sent.saleConsultantUserId
  if (!isBelow(user, id)) return new Refusal(30001, '无权限访问')
  if (!memberOf(id)!.authenticationStatus) return new Refusal(4011, '请先完成实名认证')
  // The upper limits are 55, 25 and 15, one for each kind of sale. They are matched by position,
  // so the rows sent must be in the order of `ratesOf`.
  const caps = ratesOf(0, 5)
  // Written as "not at most the limit" rather than "above the limit", so that an amount that isn't
  // a number is refused too: every comparison with NaN is false.
  if ('list' in sent && sent.list.some((row, kind) => !(Number(row.commissionAmount) <= caps[kind]!.commissionAmount)))
    return new Refusal(500, '佣金比例超出上限')
  plan.identities[id] = sent
  return null
})

// --- becoming a partner ---
answer(addRealnameForSignatureImg, ({ signatureImg, cardName, idNumber }, { user }) => {
  if (!signatureImg) return new Refusal(500, '签名不能为空')
  if (user.authenticationStatus === 1) return new Refusal(4002, '您已完成实名认证，不能重复提交')
  // Tests the form alone: 17 digits, then a digit or X in either case.
  if (!/^\d{17}[\dX]$/i.test(idNumber)) return new Refusal(4003, '身份信息核验未通过')
  // The checks above all come before this, so a refused request leaves the account as it was.
  Object.assign(user, { authenticationStatus: 1, realName: cardName })
  // Stored here as well, so a user who verifies his name this way can activate without calling
  // `fillSignatureImg`.
  plan.signatures[user.userId] = signatureImg
  return null
})
answer(fillSignatureImg, ({ signatureImg }, { user }) => {
  if (!signatureImg) return new Refusal(500, '签名不能为空')
  plan.signatures[user.userId] = signatureImg
  return null
})
// The second of three steps: a signature, then activation, then `partnershipApplication`, which
// asks for the `partner` flag set here.
answer(activationPromotion, (_, { user }) => {
  if (!plan.signatures[user.userId]) return new Refusal(500, '请先签名')
  if (user.partner) return new Refusal(6000, '您已激活')
  // A role that the user already has is kept; standing 0 becomes 3.
  Object.assign(user, { partner: 1, standing: user.standing || 3 })
  return null
})
// With a `district` this is an application to be city partner; without one it is for a consultant
// and has an empty `detailList`. It is only recorded, and the user's standing doesn't change.
answer(partnershipApplication, ({ mobilePhoneNumber, emailAddress, district }, { user }) => {
  if (!user.partner) return new Refusal(500, '您尚未激活')
  plan.applications.unshift({
    userId: user.userId,
    standingName: district ? '城市合伙人' : '销售顾问',
    phoneNumber: mobilePhoneNumber,
    mailbox: emailAddress,
    creteTime: now(),
    detailList: (district ?? []).map(({ text }) => {
      // '浙江省-杭州市-西湖区' gives all three names. '江苏省-苏州市' leaves `countyName` undefined, as it has no
      // third part.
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
/** What a team has brought in, in all and today. */
function totalsOf({ userId }: Pick<Account, 'userId'>) {
  const rows = recordsOf(teamOf(userId))
  const entries = teamEntriesOf({ userId })
  // Called once with everything and once with today's rows. `end` completes the keys, so
  // `user${end}` becomes userTotal or userToday and the two results can be merged without
  // overwriting each other. TypeScript sees such keys as plain strings, hence the cast below.
  const figures = (people: Member[], sales: typeof entries, end: 'Today' | 'Total') => ({
    [`user${end}`]: people.length,
    [`userCity${end}`]: people.filter(({ standing }) => standing === 2).length,
    [`userPromoter${end}`]: people.filter(({ standing }) => standing === 3).length,
    [`userVIP${end}`]: people.filter(({ vip }) => vip).length,
    [`commission${end}`]: walletOf(sales).totalCommission,
    [`orderAmount${end}`]: walletOf(sales).totalSaleroom,
    [`orderTeamVipAmount${end}`]: walletOf(sales.filter(({ productType }) => productType === 1)).totalSaleroom,
  })
  const today = <Row extends { createTime?: string }>(all: Row[]) => all.filter(row => isToday(row.createTime))
  return { ...figures(rows, entries, 'Total'), ...figures(today(rows), today(entries), 'Today') } as PartnerTotals
}
/**
 * Commission for each of the last 15 days, oldest first. A day without entries still gets a point,
 * so the chart has no gaps.
 */
const daily = (entries: ReturnType<typeof teamEntriesOf>) =>
  Array.from({ length: 15 }, (_, place) => {
    // Place 0 is 14 days ago and place 14 is today.
    const day = dayjs().subtract(14 - place, 'day')
    const earned = entries.filter(({ createTime }) => createTime!.startsWith(day.format('YYYY-MM-DD')))
    return { dayTime: day.format('MM-DD'), commission: walletOf(earned).totalCommission }
  })
// The commission figures and the chart come from the user's own entries, whereas `getTeamData`
// draws its chart from those of the team.
answer(partnershipPlan, (_, { user }) => {
  const members = teamOf(user.userId)
  const entries = commissionsOf(user.userId)
  // Compared with the start of `createTime`, so "this month" means the calendar month, as it does
  // in `matching`.
  const month = now().slice(0, 7)
  const { totalCommission, withdrawnCommission } = walletOf(entries)
  return {
    totalInvite: members.length,
    monthNewInvite: matching({ new: true }, members).length,
    totalCommission,
    monthNewCommission: walletOf(entries.filter(({ createTime }) => createTime!.startsWith(month))).totalCommission,
    withdrawnCommission,
    myCity: programme.cities[user.userId]?.length ?? 0,
    teamManagement: members.length,
    teamShow: user.standing === 1 || user.standing === 2,
    todayShow: user.standing > 0,
    admin: !!user.admin,
    standingCode: codeOf(user),
    consumerName: '消费类',
    exploitName: '爆品类',
    practiceName: '执业类',
    list: user.standing ? daily(entries) : [],
  }
})
answer(getShortReportList, () =>
  ['苏晚晴成功邀请3位新用户', '顾北辰获得佣金128.00元', '程小满成为城市合伙人'].map(content => ({ content })),
)
/** The orders of today that all partners together have won. */
const TODAY = 12
// Uses the constant that also sets the length of the order list in `transactionDataInfo`, so this
// news agrees with the unfiltered list.
answer(getTodayShortReportTotal, () => [{ content: '今日新增用户36人' }, { content: `新增订单${TODAY}单` }])
answer(getTeamData, (_, { user }) => (user.standing ? { list: daily(teamEntriesOf(user)) } : null))
answer(getTeamHomeTotalData, (_, { user }) => totalsOf(user))
// The totals belong to the requested `userId`, but `admin` describes the caller.
answer(detailsApi, ({ userId }, { user }) => ({ admin: !!user.admin, ...totalsOf({ userId }) }))
answer(getStatisticsData, (_, { user }) =>
  user.admin ? { ...totalsOf(user), generalAgentEnterpriseId: 77 } : new Refusal(30001, '无权限访问'),
)
answer(getPlatformData, (_, { user }) => (user.admin ? totalsOf(user) : new Refusal(30001, '无权限访问')))
answer(getGeneralAgentTotalByManager, (_, { user }) => ({ admin: !!user.admin, ...totalsOf(user) }))

/**
 * The position gives the id: 11, 12, 13. `getRootIdSubordinateUser` and `transactionDataInfo`
 * repeat this arithmetic, so all three have to change together.
 */
const ROOTS = ['苏晚晴', '顾北辰', '程小满']
answer(getRootIdUserInfo, () => ROOTS.map((nickName, place) => ({ rootId: 11 + place, nickName })))
// A team's id is its root's id times 10 plus its place: root 12 has teams 120 and 121.
answer(getRootIdSubordinateUser, ({ rootId }) =>
  ['一组', '二组'].map((name, place) => ({
    rootId: Number(rootId) * 10 + place,
    nickName: `${ROOTS[Number(rootId) - 11] ?? ''}${name}`,
  })),
)
// Place 4, for example, belongs to root 12 and team 120. The times are spread evenly from midnight
// to the present moment, so no order lies in the future. Some values are missing on purpose to
// show gaps: place 3 has no order number, place 5 costs 0 and place 6 has no price. `team` needs
// at least `TODAY` members. Both ends of the period must be given, since a comparison with
// undefined is false and would drop every row.
answer(transactionDataInfo, ({ rootId, teamId, startTime, endTime }) => {
  const orders = Array.from({ length: TODAY }, (_, place) => ({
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
    createTime: dayjs()
      .startOf('day')
      .add((dayjs().diff(dayjs().startOf('day')) * place) / 12, 'ms')
      .format('YYYY-MM-DD HH:mm:ss'),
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
// Counts and amounts fall with the place, so the list is already in order of sales: 320, 259, 198,
// 137, 76.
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
const friendsOf = ({ userId }: Account) =>
  (helpers.of[userId] ?? []).map((id, place) => ({
    id,
    name: personOf(id)?.name ?? userOf(id)?.nickName ?? '',
    createTime: ago(place),
  }))
// Two yuan for each friend, the same amount that `getInviteRedEnvelope` lists per friend for type
// 2, so three friends make 6 in both places.
answer(getInviteAndRedPacket, (_, { user }) => {
  const inviteNumber = friendsOf(user).length
  return { inviteNumber, redPacketAmount: inviteNumber * 2 }
})
answer(getActivityAssistDetail, (query, { user }) =>
  pageOf(
    friendsOf(user).map(friend => ({ ...friend, headImg: portraitOf(friend.id) })),
    query,
  ),
)
// Type 2 lists all friends, because slicing up to undefined keeps everything; other types show at
// most three, with an amount of 20 and an edition.
answer(getInviteRedEnvelope, ({ type, ...query }, { user }) =>
  pageOf(
    friendsOf(user)
      .slice(0, type === 2 ? undefined : 3)
      .map(friend => ({
        ...friend,
        ...(type === 2 ? { transactionAmount: 2 } : { amount: 20, storeVersionName: EDITIONS[1] }),
      })),
    query,
  ),
)

// --- shops opened through them ---
const STATES = ['正常营业', '已过期', '待审核']
// The ids are the positions in `STATES`, which `getStorePageList` compares with `place % 3`.
answer(getStoreStatusList, () => STATES.map((name, id) => ({ id, name })))
// `status` and `isGuarantee` are compared with null, not tested for truth, because 0 and false are
// real choices here. Status 1 keeps places 1, 4, 7 and so on; this matches `statusName` because
// nothing is filtered out before that step. `phone` searches the parent's mobile. The flag
// `isToday` is renamed so that it doesn't hide the imported function.
answer(getStorePageList, ({ isGuarantee, name, phone, status, storeName, isToday: today, ...query }, { user }) =>
  pageOf(
    teamOf(user.userId)
      .map((member, place) => ({ ...member, place, createTime: joinedOf(member) }))
      .map(({ nickName, number, mobile, place, createTime }) => ({
        img: '',
        storeName: `${nickName}的小店`,
        name: nickName,
        statusName: STATES[place % 3]!,
        payUserNumber: place % 4 ? number : '',
        memberlevel: place % 3,
        standingName: IDENTITIES[place % 4]!,
        parentNumber: '80261005',
        parentMobile: '13800000005',
        storeVersionName: EDITIONS[1 + (place % 2)]!,
        storeAmount: [365, 1980][place % 2]!,
        accountNumber: 2,
        aiAssistantNum: place,
        teamAccountNum: 0,
        marginAmount: place % 2 ? 500 : 0,
        createTime,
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
          (String(today) !== 'true' || isToday(row.createTime)),
      ),
    query,
  ),
)
