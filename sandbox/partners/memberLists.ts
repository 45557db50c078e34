// the people of the programme as their superiors and the administrators look them up, and what these make of them
import * as calls from '@/api/partners/members'
import * as programme from '@/api/partners/programme'
import type { PageQuery } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import { prove } from '../account/profile'
import type { Account } from '../accounts'
import { answer, need, Refusal, says } from '../answers'
import { recordOf } from './figures'
import { enrol } from './marketing'
import { boundTo, CITY, everybody, IDENTITIES, mayRead, memberOf, ofStanding, PROMOTER, won } from './members'
import { denied, ofPeriod, type Period, scope, tell, tellPage, type View } from './views'

export const codeOf = ({ standing }: Account) => ['', 'D001', 'D002', 'D003'][standing] ?? ''

// --- to search and to filter ---
answer(calls.getMarketingStandingConfig, () => [1, 2, 3].map(id => ({ id, name: IDENTITIES[id]! })))
answer(calls.getMemberList, () =>
  ['普通会员', '体验会员', '月度会员', '年度会员'].map((name, place) => ({ id: place + 1, name })),
)
answer(calls.getLoginUserStanding, (_, { user }) => ({ userId: user.userId }))
type Filter = PageQuery & Period & Partial<Omit<calls.MemberFilter, keyof Period>> & { standing?: Id }
function matching(members: Account[], { key, name, mobile, number, ...more }: Filter) {
  const { memberlevel = [] } = more
  return ofPeriod(ofStanding(members, more.standing), more).filter(
    row =>
      says(key, row.nickName, row.realName, row.number, row.mobile) &&
      says(name, row.nickName) &&
      says(mobile, row.mobile) &&
      says(number, row.number) &&
      (!memberlevel.length || memberlevel.map(Number).includes(Number(row.memberlevel) + 1)),
  )
}
const listed = ({ people }: View, query: Filter) => matching(people, query).map(recordOf)

tellPage(calls.getMyFans, scope.own, ({ member }, query) =>
  matching(won(member.userId, query.type), query).map(recordOf),
)
tellPage(calls.getTeamManagement, scope.team, listed)
tellPage(calls.getAllUserListByAdmin, scope.natural, listed)

// --- teams, level by level ---
tellPage(programme.getTeamMemberList, scope.team, listed)
tellPage(programme.userTeamPageList, scope.team, (view, query) => listed(view, { ...query, standing: 0 }))
tellPage(programme.teamPerformance, scope.partners, listed)
tellPage(programme.teamPageList, scope.partners, ({ people }, { type, standing, ...query }) =>
  matching(boundTo(ofStanding(people, standing), type === 2), query).map(recordOf),
)
/** All below a promoter are users to the programme. */
tellPage(programme.ordinaryUserPageList, scope.team, (view, query) =>
  listed(view, query).filter(({ standing }) => view.member.standing === PROMOTER || !standing),
)
tell(programme.getStatisticsListNumber, scope.team, ({ people }, query) => matching(people, query).length)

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
const subordinate = (user: Account, id: Id) => need(user.standing && mayRead(user, id) && memberOf(id), denied())
answer(calls.getFansInfo, ({ userId }, { user }) => {
  const { id, mobile, standing, puserCode, authenticationStatus } = recordOf(subordinate(user, userId))
  return { id, mobile, mail: '', standing, puserCode, authenticationStatus, grade: standing === PROMOTER ? 2 : 0 }
})
const partnerCodes = () => ofStanding(everybody(), CITY).map(({ userId }) => `C${userId}`)
answer(calls.getUserCityPartner, ({ userCode }) => partnerCodes().filter(code => says(userCode, code)))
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
answer(calls.addRealnameForOther, ({ cardName, idNumber, userId }, { user }) =>
  prove(subordinate(user, userId), cardName, idNumber),
)
answer(calls.setUserldentity, (sent, { user }) => {
  const member = subordinate(user, sent.saleConsultantUserId)
  if (!member.authenticationStatus) return new Refusal(4011, '请先完成实名认证')
  const caps = ratesOf(0, 5)
  if ('list' in sent && sent.list.some((row, kind) => !(Number(row.commissionAmount) <= caps[kind]!.commissionAmount)))
    return new Refusal(500, '佣金比例超出上限')
  return enrol(member, 'district' in sent ? sent.district : [])
})
