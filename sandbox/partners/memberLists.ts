// the people of the programme as their superiors and the administrators look them up, and what these make of them
import * as calls from '@/api/partners/members'
import * as programme from '@/api/partners/programme'
import type { PageQuery } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, pageOf, Refusal } from '../answers'
import { BY_CODE, commissionsOf, DIRECT, INDIRECT, total, walletOf } from './commissions'
import {
  boundTo,
  called,
  CITY,
  everybody,
  IDENTITIES,
  isThisMonth,
  join,
  mayRead,
  memberOf,
  newcomers,
  ofStanding,
  peopleOf,
  PROMOTER,
  teamOf,
  won,
} from './members'

export const denied = () => new Refusal(30001, '无权限访问')
export const codeOf = ({ standing }: Account) => ['', 'D001', 'D002', 'D003'][standing] ?? ''

// --- what is told of somebody, the same on every page ---
export function whoIs({ userId, nickName, headImg, mobile, number, standing, joined }: Account) {
  const standingName = IDENTITIES[standing]!
  return { userId, nickName, headImg, mobile, number: `${number}`, standing, standingName, createTime: joined }
}
export function countsOf(userId: Id) {
  const [direct, indirect, team] = [won(userId), won(userId, true), teamOf(userId)]
  return {
    ...called(team.length, 'userTotal', 'fansNumber', 'totalNumber', 'userTotalNumber'),
    ...called(newcomers(team).length, 'todayUserTotal', 'fansNumberToday', 'userTodayNumber'),
    ...called(direct.length, 'directNumber', 'invitationNumber', 'totalDirectNumber'),
    ...called(indirect.length, 'indirectNumber', 'totalIndirectNumber'),
    todayDirectNumber: newcomers(direct).length,
    todayIndirectNumber: newcomers(indirect).length,
    cityNumber: ofStanding(team, CITY).length,
    promoterNumber: ofStanding(team, PROMOTER).length,
  }
}
export function recordOf(member: Account) {
  const { userId, standing, realName, memberlevel } = member
  const [entries, inviter] = [commissionsOf(userId), memberOf(member.inviter)]
  const from = (source: number) => total(entries.filter(entry => entry.source === source))
  return {
    ...whoIs(member),
    ...countsOf(userId),
    ...walletOf(entries),
    id: userId,
    commission: total(entries),
    ...called(from(DIRECT), 'invitationCommission', 'totalDirectCommission'),
    ...called(from(INDIRECT), 'indirectCommission', 'totalIndirectCommission'),
    otherCommission: from(BY_CODE),
    authenticationStatus: member.authenticationStatus,
    cardName: realName,
    username: realName,
    vip: !!Number(memberlevel),
    parentId: inviter?.userId,
    parentNumber: inviter && String(inviter.number),
    parentMobile: inviter?.mobile,
    realName: inviter?.nickName,
    userCode: standing ? `C${userId}` : undefined,
    puserCode: standing === PROMOTER && inviter?.standing === CITY ? `C${inviter.userId}` : undefined,
  }
}

// --- to search and to filter ---
answer(calls.getMarketingStandingConfig, () => [1, 2, 3].map(id => ({ id, name: IDENTITIES[id]! })))
answer(calls.getMemberList, () =>
  ['普通会员', '体验会员', '月度会员', '年度会员'].map((name, place) => ({ id: place + 1, name })),
)
answer(calls.getLoginUserStanding, (_, { user }) => ({ userId: user.userId }))
type Filter = PageQuery & Partial<calls.MemberFilter> & { standing?: Id; today?: boolean }
function matching(members: Account[], { key = '', name = '', mobile = '', number = '', ...more }: Filter) {
  const { startTime, endTime, memberlevel = [] } = more
  const rows = ofStanding(more.today ? newcomers(members) : members, more.standing).filter(
    row =>
      `${row.nickName} ${row.realName} ${row.number} ${row.mobile}`.includes(key) &&
      row.nickName.includes(name) &&
      row.mobile.includes(mobile) &&
      String(row.number).includes(number) &&
      (String(more.new) !== 'true' || isThisMonth(row.joined)) &&
      (!startTime || row.joined >= startTime) &&
      (!endTime || row.joined <= endTime) &&
      (!memberlevel.length || memberlevel.map(Number).includes(Number(row.memberlevel) + 1)),
  )
  return more.timeSort === 1 ? rows.reverse() : rows
}
/** Some of the people of `userId`, or of who asks. */
const listed = (user: Account, userId: Id | undefined, members: Account[], query: Filter) =>
  mayRead(user, userId) ? pageOf(matching(members, query).map(recordOf), query) : denied()
/** The people of somebody, or all whom the caller looks after. */
const below = (user: Account, userId?: Id) => (Number(userId) ? teamOf(userId!) : peopleOf(user))

answer(calls.getMyFans, (query, { user }) =>
  listed(user, query.userId, won(Number(query.userId) || user.userId, query.type === 2), query),
)
answer(calls.getTeamManagement, (query, { user }) => listed(user, query.userId, below(user, query.userId), query))
answer(calls.getAllUserListByAdmin, (query, { user }) => (user.admin ? listed(user, 0, everybody(), query) : denied()))

// --- teams, level by level ---
answer(programme.getTeamMemberList, (query, { user }) => listed(user, query.userId, below(user, query.userId), query))
answer(programme.userTeamPageList, ({ standing: _, ...query }, { user }) =>
  listed(user, query.userId, below(user, query.userId), query),
)
/** All below a promoter are users to the programme. */
answer(programme.ordinaryUserPageList, (query, { user }) => {
  const isPromoter = memberOf(query.userId)?.standing === PROMOTER
  const members = below(user, query.userId).filter(({ standing }) => isPromoter || !standing)
  return listed(user, query.userId, members, query)
})
answer(programme.teamPageList, ({ type, standing, ...query }, { user }) =>
  user.standing ? listed(user, 0, boundTo(ofStanding(peopleOf(user), standing), type === 2), query) : denied(),
)
answer(programme.teamPerformance, ({ puserId, ...query }, { user }) =>
  user.standing ? listed(user, puserId, below(user, puserId), query) : denied(),
)
answer(programme.getStatisticsListNumber, ({ userId, ...query }, { user }) =>
  mayRead(user, userId) ? matching(below(user, userId), query).length : denied(),
)

// --- giving a member an identity ---
answer(calls.getCurrentStatusLevel, (_, { user }) => ({
  statusLevelResponses: [
    { name: '城市合伙人', code: 'D002' },
    { name: '销售顾问', code: 'D003' },
  ].slice(user.standing === CITY ? 1 : 0, user.standing ? 2 : 0),
  standing: user.standing,
  standingCode: codeOf(user),
  userCode: user.standing ? `C${user.userId}` : '',
}))
/** Somebody below the caller, who is a partner. */
const subordinate = (user: Account, id: Id) => (user.standing && mayRead(user, id) ? memberOf(id) : undefined)
answer(calls.getFansInfo, ({ userId }, { user }) => {
  const member = subordinate(user, userId)
  if (!member) return new Refusal(500, '没有找到该成员')
  const { id, mobile, standing, puserCode, authenticationStatus } = recordOf(member)
  return { id, mobile, mail: '', standing, puserCode, authenticationStatus, grade: standing === PROMOTER ? 2 : 0 }
})
const partnerCodes = () => ofStanding(everybody(), CITY).map(({ userId }) => `C${userId}`)
answer(calls.getUserCityPartner, ({ userCode }) => partnerCodes().filter(code => code.includes(userCode)))
answer(calls.checkoutUserCodeFun, ({ code }) => partnerCodes().includes(code))
answer(calls.getSalesGradeType, () =>
  ['金牌顾问', '银牌顾问', '铜牌顾问'].map((text, place) => ({ text, values: `XS0${place + 1}`, sort: place + 1 })),
)
/** What commissions are for, as the plan calls it. */
export const KINDS = { consumerName: '消费类', exploitName: '爆品类', practiceName: '执业类' }
/** Other rates for each grade, so that those of another one show. */
const ratesOf = (grade: number, more = 0) =>
  [50, 20, 10].map((rate, kind) => ({ saleBusinessType: kind + 1, commissionAmount: rate - grade * 2 + more }))
answer(calls.getClassPremium, ({ grade }) => ({
  teamGradeList: ratesOf(grade),
  currentTeamGradeList: ratesOf(grade, 5),
  ...KINDS,
}))
answer(calls.addRealnameForOther, ({ cardName, userId }, { user }) => {
  const member = subordinate(user, userId)
  if (!member) return denied()
  if (member.authenticationStatus) return new Refusal(4002, '该用户已完成实名认证')
  Object.assign(member, { authenticationStatus: 1, realName: cardName })
  return null
})
answer(calls.setUserldentity, (sent, { user }) => {
  const member = subordinate(user, sent.saleConsultantUserId)
  if (!member) return denied()
  if (!member.authenticationStatus) return new Refusal(4011, '请先完成实名认证')
  const caps = ratesOf(0, 5)
  if ('list' in sent && sent.list.some((row, kind) => !(Number(row.commissionAmount) <= caps[kind]!.commissionAmount)))
    return new Refusal(500, '佣金比例超出上限')
  join(member, 'district' in sent ? sent.district : [])
  return null
})
