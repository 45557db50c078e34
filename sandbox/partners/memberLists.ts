// Lists of members for their superiors and for administrators, and the requests with which superiors give members a role (`standing`).
import * as calls from '@/api/partners/members'
import * as programme from '@/api/partners/programme'
import type { PageQuery } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import { certifyRealName } from '../account/profile'
import type { Account } from '../accounts'
import { answer, requireFound, Refusal, matchesSearch } from '../answers'
import { memberRecordOf } from './figures'
import { makeCityPartner } from './marketing'
import {
  membersOfTeams,
  STANDING_CITY_PARTNER,
  allMembers,
  STANDING_NAMES,
  canReadMember,
  memberOf,
  filterByStanding,
  STANDING_PROMOTER,
  membersInvitedBy,
} from './members'
import {
  createAccessRefusal,
  filterByPeriod,
  type Period,
  dataSelectors,
  answerFromReadableData,
  answerPageFromReadableData,
  type ReadablePartnerData,
} from './readableData'

export const standingCodeOf = ({ standing }: Account) => ['', 'D001', 'D002', 'D003'][standing] ?? ''

// --- search and filters ---
answer(calls.getMarketingStandingConfig, () => [1, 2, 3].map(id => ({ id, name: STANDING_NAMES[id]! })))
answer(calls.getMemberList, () =>
  ['普通会员', '体验会员', '月度会员', '年度会员'].map((name, index) => ({ id: index + 1, name })),
)
answer(calls.getLoginUserStanding, (_, { user }) => ({ userId: user.userId }))
type Filter = PageQuery & Period & Partial<Omit<calls.MemberFilter, keyof Period>> & { standing?: Id }
function matching(members: Account[], { key, name, mobile, number, ...more }: Filter) {
  const { memberlevel = [] } = more
  return filterByPeriod(filterByStanding(members, more.standing), more).filter(
    row =>
      matchesSearch(key, row.nickName, row.realName, row.number, row.mobile) &&
      matchesSearch(name, row.nickName) &&
      matchesSearch(mobile, row.mobile) &&
      matchesSearch(number, row.number) &&
      (!memberlevel.length || memberlevel.map(Number).includes(Number(row.memberlevel) + 1)),
  )
}
const rowsOf = ({ people }: ReadablePartnerData, query: Filter) => matching(people, query).map(memberRecordOf)

answerPageFromReadableData(calls.getMyFans, dataSelectors.own, ({ member }, query) =>
  matching(membersInvitedBy(member.userId, query.type), query).map(memberRecordOf),
)
answerPageFromReadableData(calls.getTeamManagement, dataSelectors.team, rowsOf)
answerPageFromReadableData(calls.getAllUserListByAdmin, dataSelectors.withoutStanding, rowsOf)

// --- members of the user's team ---
answerPageFromReadableData(programme.getTeamMemberList, dataSelectors.team, rowsOf)
answerPageFromReadableData(programme.userTeamPageList, dataSelectors.team, (view, query) =>
  rowsOf(view, { ...query, standing: 0 }),
)
answerPageFromReadableData(programme.teamPerformance, dataSelectors.partners, rowsOf)
answerPageFromReadableData(programme.teamPageList, dataSelectors.partners, ({ people }, { type, standing, ...query }) =>
  matching(membersOfTeams(filterByStanding(people, standing), type === 2), query).map(memberRecordOf),
)
/** For a promoter, this list contains all members of his team. For other users, it contains only the members without a role. */
answerPageFromReadableData(programme.ordinaryUserPageList, dataSelectors.team, (view, query) =>
  rowsOf(view, query).filter(({ standing }) => view.member.standing === STANDING_PROMOTER || !standing),
)
answerFromReadableData(
  programme.getStatisticsListNumber,
  dataSelectors.team,
  ({ people }, query) => matching(people, query).length,
)

// --- giving a member a standing ---
answer(calls.getCurrentStatusLevel, (_, { user }) => ({
  statusLevelResponses: [
    { name: '城市合伙人', code: 'D002' },
    { name: '销售顾问', code: 'D003' },
  ].slice(user.standing === STANDING_CITY_PARTNER ? 1 : 0, user.standing ? 2 : 0),
  standing: user.standing,
  standingCode: standingCodeOf(user),
  userCode: user.standing ? `C${user.userId}` : '',
}))
/**
 * Finds a member whom the signed-in user has invited, directly or through others. Refuses the request if the signed-in user has no role in
 * the partner programme.
 */
const subordinate = (user: Account, id: Id) =>
  requireFound(user.standing && canReadMember(user, id) && memberOf(id), createAccessRefusal())
answer(calls.getFansInfo, ({ userId }, { user }) => {
  const { id, mobile, standing, puserCode, authenticationStatus } = memberRecordOf(subordinate(user, userId))
  return {
    id,
    mobile,
    mail: '',
    standing,
    puserCode,
    authenticationStatus,
    grade: standing === STANDING_PROMOTER ? 2 : 0,
  }
})
const partnerCodes = () => filterByStanding(allMembers(), STANDING_CITY_PARTNER).map(({ userId }) => `C${userId}`)
answer(calls.getUserCityPartner, ({ userCode }) => partnerCodes().filter(code => matchesSearch(userCode, code)))
answer(calls.checkoutUserCodeFun, ({ code }) => partnerCodes().includes(code))
answer(calls.getSalesGradeType, () =>
  ['金牌顾问', '银牌顾问', '铜牌顾问'].map((text, index) => ({ text, values: `XS0${index + 1}`, sort: index + 1 })),
)
/** The names that the partner plan uses for its kinds of commission. */
export const COMMISSION_KIND_NAMES = { consumerName: '消费类', exploitName: '爆品类', practiceName: '执业类' }
/** Returns sample rates of commission. They differ by grade, so that a tester notices when the app shows the rates of the wrong grade. */
const ratesOf = (grade: number, more = 0) =>
  [50, 20, 10].map((rate, kind) => ({ saleBusinessType: kind + 1, commissionAmount: rate - grade * 2 + more }))
answer(calls.getClassPremium, ({ grade }) => ({
  teamGradeList: ratesOf(grade),
  currentTeamGradeList: ratesOf(grade, 5),
  ...COMMISSION_KIND_NAMES,
}))
answer(calls.addRealnameForOther, ({ cardName, idNumber, userId }, { user }) =>
  certifyRealName(subordinate(user, userId), cardName, idNumber),
)
answer(calls.setUserldentity, (form, { user }) => {
  const member = subordinate(user, form.saleConsultantUserId)
  if (!member.authenticationStatus) return new Refusal(4011, '请先完成实名认证')
  const caps = ratesOf(0, 5)
  if ('list' in form && form.list.some((row, kind) => !(Number(row.commissionAmount) <= caps[kind]!.commissionAmount)))
    return new Refusal(500, '佣金比例超出上限')
  return makeCityPartner(member, 'district' in form ? form.district : [])
})
