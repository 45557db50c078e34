// the home of the partner plan: what one's team has brought, what sells, which shops were opened
import dayjs from 'dayjs'
import { groupBy } from 'es-toolkit'
import * as calls from '@/api/partners/commissions'
import * as memberCalls from '@/api/partners/members'
import { sameId } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPage, says } from '../answers'
import { EDITIONS } from '../shopping/catalogue'
import { commissions, ESSAYS, leads, salesOf, sold, total, VIP } from './commissions'
import { both, during, recordOf, thisMonth } from './figures'
import { codeOf, KINDS } from './memberLists'
import * as members from './members'
import { daily, shopsIn } from './statistics'
import { ofPeriod, scope, tell, type View } from './views'

// --- figures of a team ---
/** What these people are and have brought, in all and today. */
function totalsOf({ people, entries }: View): calls.PartnerTotals {
  const [vip, essays] = [VIP, ESSAYS].map(kind => entries.filter(({ orderType }) => orderType === kind.orderType))
  return {
    ...both(people, 'userTotal', 'userToday'),
    ...both(members.ofStanding(people, members.CITY), 'userCityTotal', 'userCityToday'),
    ...both(members.ofStanding(people, members.PROMOTER), 'userPromoterTotal', 'userPromoterToday'),
    ...both(
      people.filter(({ memberlevel }) => Number(memberlevel)),
      'userVIPTotal',
      'userVIPToday',
    ),
    ...both(entries, 'commissionTotal', 'commissionToday', total),
    ...both(entries, 'orderAmountTotal', 'orderAmountToday', sold),
    ...both(vip!, 'orderTeamVipAmountTotal', 'orderTeamVipAmountToday', sold),
    ...both(salesOf(essays!), 'userEssayTotal', 'userEssayToday'),
    ...both(essays!, 'orderEssayAmountTotal', 'orderEssayAmountToday', sold),
  }
}
const DAYS = 15
tell(calls.partnershipPlan, scope.own, ({ member, people, entries }) => ({
  ...recordOf(member),
  totalInvite: people.length,
  monthNewInvite: during(people, thisMonth()).length,
  monthNewCommission: total(during(entries, thisMonth())),
  myCity: members.citiesOf(member.userId).length,
  teamManagement: people.length,
  teamShow: leads(member),
  todayShow: member.standing > 0,
  admin: !!member.admin,
  standingCode: codeOf(member),
  ...KINDS,
  list: member.standing ? daily(entries, DAYS) : [],
}))
answer(calls.getTeamData, (_, { user }) => (user.standing ? { list: daily(scope.team(user).entries, DAYS) } : null))
tell(memberCalls.getTeamHomeTotalData, scope.team, totalsOf)
tell(calls.detailsApi, scope.own, ({ member }, _, { admin }) => ({ admin: !!admin, ...totalsOf(scope.team(member)) }))
tell(memberCalls.getStatisticsData, scope.all, view => ({ ...totalsOf(view), generalAgentEnterpriseId: 77 }))
for (const endpoint of [memberCalls.getPlatformData, calls.getGeneralAgentTotalByManager])
  tell(endpoint as typeof memberCalls.getPlatformData, scope.all, view => ({ admin: true, ...totalsOf(view) }))

// --- news, and today's sales ---
const { everybody, personOf, won } = members
answer(memberCalls.getShortReportList, () => [
  ...salesOf(commissions.entries)
    .slice(0, 3)
    .map(entry => ({ content: `${personOf(entry.owner).nickName}获得佣金${entry.commission}元` })),
  ...everybody()
    .filter(({ inviter }) => inviter)
    .slice(0, 2)
    .map(({ inviter, nickName }) => ({ content: `${personOf(inviter).nickName}邀请${nickName}加入` })),
])
answer(memberCalls.getTodayShortReportTotal, () => [
  { content: `今日新增用户${during(everybody()).length}人` },
  { content: `新增订单${during(salesOf(commissions.entries)).length}单` },
])
/** From whom nobody has invited down to a member. */
function lineOf(member: Account): Account[] {
  const inviter = members.memberOf(member.inviter)
  return inviter ? [...lineOf(inviter), member] : [member]
}
const named = ({ userId, nickName }: Account) => ({ rootId: userId, nickName })
answer(memberCalls.getRootIdUserInfo, () =>
  everybody()
    .filter(({ inviter, userId }) => !inviter && won(userId, 1).length)
    .map(named),
)
answer(memberCalls.getRootIdSubordinateUser, ({ rootId }) => won(rootId, 1).map(named))
tell(memberCalls.transactionDataInfo, scope.partners, ({ entries }, { rootId, teamId, ...period }) => {
  const list = ofPeriod(salesOf(entries), period).flatMap(entry => {
    const owner = personOf(entry.owner)
    const [root, team = root] = lineOf(owner)
    if ((rootId && !sameId(root!.userId, rootId)) || (teamId && !sameId(team!.userId, teamId))) return []
    return {
      ...entry,
      orderNo: entry.businessNo,
      productSubject: entry.title,
      number: String(owner.number),
      teamName: team!.nickName,
      rootName: root!.nickName,
      actualPrice: entry.price,
    }
  })
  return { list, orderNumber: list.length, orderAmount: sold(list) }
})
answer(memberCalls.getHotProductList, () =>
  Object.entries(groupBy(salesOf(commissions.entries), ({ title }) => title))
    .map(([productSubject, sales], productId) => {
      return { productId, productSubject, orderCount: sales.length, orderAmount: sold(sales) }
    })
    .sort((one, other) => other.orderCount - one.orderCount),
)

// --- shops that were opened ---
const OPEN = { id: 0, name: '正常营业' }
answer(calls.getStoreStatusList, () => [OPEN])
answerPage(calls.getStorePageList, ({ name, phone, storeName, isMy, isToday, isGuarantee }, { user }) => {
  const { entries } = String(isMy) === 'true' ? scope.most(user) : scope.team(user)
  const rows = ofPeriod(shopsIn(entries), { today: String(isToday) === 'true' }).map(entry => {
    const [buyer, inviter] = [personOf(entry.buyer), personOf(entry.owner)]
    return {
      img: '',
      accountNumber: 1,
      aiAssistantNum: 0,
      teamAccountNum: 0,
      marginAmount: 0,
      name: buyer.nickName,
      storeName: buyer.storeName || `${buyer.nickName}的小店`,
      statusName: OPEN.name,
      payUserNumber: String(buyer.number),
      memberlevel: Number(buyer.memberlevel),
      standingName: members.IDENTITIES[buyer.standing]!,
      parentNumber: String(inviter.number),
      parentMobile: inviter.mobile,
      storeVersionName: EDITIONS.find(edition => entry.title.endsWith(edition)) ?? '',
      storeAmount: entry.price,
      createTime: entry.createTime,
      expirationDate: dayjs(entry.createTime).add(1, 'year').format('YYYY-MM-DD'),
    }
  })
  const isAsked = (row: (typeof rows)[number]) =>
    says(name, row.name) && says(phone, row.parentMobile) && says(storeName, row.storeName)
  return isGuarantee ? [] : rows.filter(isAsked) // nobody has paid a deposit
})
