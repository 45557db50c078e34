// the home of the partner plan: what one's team has brought, what sells, which shops were opened
import dayjs from 'dayjs'
import * as calls from '@/api/partners/commissions'
import * as memberCalls from '@/api/partners/members'
import { sameId } from '@/utils/text/id'
import { sumYuan } from '@/utils/text/text'
import type { Account } from '../accounts'
import { answer, answerPage } from '../answers'
import { EDITIONS } from '../shopping/catalogue'
import {
  type Earning,
  commissions,
  commissionsOf,
  earnedBy,
  leads,
  salesOf,
  sold,
  todays,
  total,
  VIP,
} from './commissions'
import { codeOf, denied, KINDS, recordOf } from './memberLists'
import * as people from './members'
import { daily, shopsIn } from './statistics'

// --- figures of a team ---
/** What these people are and have brought, in all and today. */
function totalsOf(all: Account[]) {
  const figures = (members: Account[], entries: Earning[], end: 'Today' | 'Total') => ({
    [`user${end}`]: members.length,
    [`userCity${end}`]: people.ofStanding(members, people.CITY).length,
    [`userPromoter${end}`]: people.ofStanding(members, people.PROMOTER).length,
    [`userVIP${end}`]: members.filter(({ memberlevel }) => Number(memberlevel)).length,
    [`commission${end}`]: total(entries),
    [`orderAmount${end}`]: sold(entries),
    [`orderTeamVipAmount${end}`]: sold(entries.filter(({ orderType }) => orderType === VIP.orderType)),
  })
  const entries = earnedBy(all)
  const totals = {
    ...figures(all, entries, 'Total'),
    ...figures(people.newcomers(all), todays(entries), 'Today'),
  }
  return totals as calls.PartnerTotals
}
const DAYS = 15
answer(calls.partnershipPlan, (_, { user }) => {
  const [record, entries] = [recordOf(user), commissionsOf(user.userId)]
  return {
    ...record,
    totalInvite: record.totalNumber,
    monthNewInvite: people.teamOf(user.userId).filter(({ joined }) => people.isThisMonth(joined)).length,
    monthNewCommission: total(entries.filter(({ createTime }) => people.isThisMonth(createTime))),
    myCity: people.citiesOf(user.userId).length,
    teamManagement: record.totalNumber,
    teamShow: leads(user),
    todayShow: user.standing > 0,
    admin: !!user.admin,
    standingCode: codeOf(user),
    ...KINDS,
    list: user.standing ? daily(entries, DAYS) : [],
  }
})
answer(calls.getTeamData, (_, { user }) =>
  user.standing ? { list: daily(earnedBy(people.peopleOf(user)), DAYS) } : null,
)
answer(memberCalls.getTeamHomeTotalData, (_, { user }) => totalsOf(people.peopleOf(user)))
answer(calls.detailsApi, ({ userId }, { user }) =>
  people.mayRead(user, userId) ? { admin: !!user.admin, ...totalsOf(people.teamOf(userId)) } : denied(),
)
answer(memberCalls.getStatisticsData, (_, { user }) =>
  user.admin ? { ...totalsOf(people.everybody()), generalAgentEnterpriseId: 77 } : denied(),
)
for (const endpoint of [memberCalls.getPlatformData, calls.getGeneralAgentTotalByManager])
  answer(endpoint as typeof memberCalls.getPlatformData, (_, { user }) =>
    user.admin ? { admin: true, ...totalsOf(people.everybody()) } : denied(),
  )

// --- news, and today's sales ---
answer(memberCalls.getShortReportList, () => [
  ...salesOf(commissions.entries)
    .slice(0, 3)
    .map(entry => ({ content: `${people.personOf(entry.owner).nickName}获得佣金${entry.commission}元` })),
  ...people
    .everybody()
    .filter(({ inviter }) => inviter)
    .slice(0, 2)
    .map(({ inviter, nickName }) => ({ content: `${people.personOf(inviter).nickName}邀请${nickName}加入` })),
])
answer(memberCalls.getTodayShortReportTotal, () => [
  { content: `今日新增用户${people.newcomers(people.everybody()).length}人` },
  { content: `新增订单${salesOf(todays(commissions.entries)).length}单` },
])
/** From whom nobody has invited down to a member. */
function lineOf(member: Account): Account[] {
  const inviter = people.memberOf(member.inviter)
  return inviter ? [...lineOf(inviter), member] : [member]
}
const named = ({ userId, nickName }: Account) => ({ rootId: userId, nickName })
answer(memberCalls.getRootIdUserInfo, () =>
  people
    .everybody()
    .filter(({ inviter, userId }) => !inviter && people.won(userId).length)
    .map(named),
)
answer(memberCalls.getRootIdSubordinateUser, ({ rootId }) => people.won(rootId).map(named))
answer(memberCalls.transactionDataInfo, ({ rootId, teamId, startTime, endTime }, { user }) => {
  if (!user.standing) return denied()
  const list = salesOf(earnedBy(people.peopleOf(user)))
    .map(entry => ({ entry, line: lineOf(people.personOf(entry.owner)) }))
    .filter(
      ({ entry, line: [root, team] }) =>
        (!rootId || sameId(root!.userId, rootId)) &&
        (!teamId || sameId(team?.userId, teamId)) &&
        entry.createTime >= startTime &&
        entry.createTime <= endTime,
    )
    .map(({ entry, line: [root, team = root] }) => ({
      orderNo: entry.businessNo,
      productSubject: entry.title,
      number: String(people.personOf(entry.owner).number),
      teamName: team!.nickName,
      rootName: root!.nickName,
      promotionBusinessName: entry.promotionBusinessName,
      createTime: entry.createTime,
      actualPrice: entry.price,
    }))
  return { list, orderNumber: list.length, orderAmount: sumYuan(list.map(row => row.actualPrice)) }
})
answer(memberCalls.getHotProductList, () => {
  const sales = salesOf(commissions.entries)
  return [...new Set(sales.map(({ title }) => title))]
    .map((productSubject, productId) => {
      const those = sales.filter(({ title }) => title === productSubject)
      return { productId, productSubject, orderCount: those.length, orderAmount: sold(those) }
    })
    .sort((one, other) => other.orderCount - one.orderCount)
})

// --- shops that were opened ---
const OPEN = { id: 0, name: '正常营业' }
answer(calls.getStoreStatusList, () => [OPEN])
answerPage(calls.getStorePageList, ({ name, phone, storeName, isMy, isToday, isGuarantee }, { user }) => {
  const own = String(isMy) === 'true' && !user.admin
  const entries = own ? commissionsOf(user.userId) : earnedBy(people.peopleOf(user))
  const rows = (String(isToday) === 'true' ? todays(shopsIn(entries)) : shopsIn(entries)).map(entry => {
    const [buyer, inviter] = [people.personOf(entry.buyer), people.personOf(entry.owner)]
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
      standingName: people.IDENTITIES[buyer.standing]!,
      parentNumber: String(inviter.number),
      parentMobile: inviter.mobile,
      storeVersionName: EDITIONS.find(edition => entry.title.endsWith(edition)) ?? '',
      storeAmount: entry.price,
      createTime: entry.createTime,
      expirationDate: dayjs(entry.createTime).add(1, 'year').format('YYYY-MM-DD'),
    }
  })
  const isAsked = (row: (typeof rows)[number]) =>
    row.name.includes(name) && row.parentMobile.includes(phone) && row.storeName.includes(storeName ?? '')
  return isGuarantee ? [] : rows.filter(isAsked) // nobody has paid a deposit
})
