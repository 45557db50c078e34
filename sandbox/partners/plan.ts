// The home page of the partner plan: what the user's team has earned, which products sell best, and which shops were opened.
import dayjs from 'dayjs'
import { groupBy } from 'es-toolkit'
import * as calls from '@/api/partners/commissions'
import * as memberCalls from '@/api/partners/members'
import { sameId } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPage, matchesSearch } from '../answers'
import { SHOP_EDITION_NAMES } from '../shopping/catalogue'
import {
  commissions,
  ESSAY_PRODUCT_LINE,
  isInternalOrCityPartner,
  salesOf,
  sumSales,
  sumCommissions,
  VIP_PRODUCT_LINE,
} from './commissions'
import { computeTotalAndToday, rowsOfPeriod, memberRecordOf, thisMonth } from './figures'
import { standingCodeOf, COMMISSION_KIND_NAMES } from './memberLists'
import * as members from './members'
import { sumCommissionsByDay, findPurchasesOfNewShops } from './statistics'
import { filterByPeriod, dataSelectors, answerFromReadableData, type ReadablePartnerData } from './readableData'

// --- figures of a team ---
/** The figures of a team, in all and for today: how many members of each kind there are, and what they have sold and earned. */
function totalsOf({ people, entries }: ReadablePartnerData): calls.PartnerTotals {
  // The names on the left depend on the order of the two product lines on the right; swapping one
  // side alone would exchange the VIP and essay figures.
  const [vip, essays] = [VIP_PRODUCT_LINE, ESSAY_PRODUCT_LINE].map(kind =>
    entries.filter(({ orderType }) => orderType === kind.orderType),
  )
  // Internal partners count in `userTotal` but in neither of the two groups by standing.
  // `memberlevel` goes through `Number`, so a level of '0' given as text doesn't make somebody a
  // VIP.
  return {
    ...computeTotalAndToday(people, 'userTotal', 'userToday'),
    ...computeTotalAndToday(
      members.filterByStanding(people, members.STANDING_CITY_PARTNER),
      'userCityTotal',
      'userCityToday',
    ),
    ...computeTotalAndToday(
      members.filterByStanding(people, members.STANDING_PROMOTER),
      'userPromoterTotal',
      'userPromoterToday',
    ),
    ...computeTotalAndToday(
      people.filter(({ memberlevel }) => Number(memberlevel)),
      'userVIPTotal',
      'userVIPToday',
    ),
    ...computeTotalAndToday(entries, 'commissionTotal', 'commissionToday', sumCommissions),
    ...computeTotalAndToday(entries, 'orderAmountTotal', 'orderAmountToday', sumSales),
    ...computeTotalAndToday(vip!, 'orderTeamVipAmountTotal', 'orderTeamVipAmountToday', sumSales),
    ...computeTotalAndToday(salesOf(essays!), 'userEssayTotal', 'userEssayToday'),
    ...computeTotalAndToday(essays!, 'orderEssayAmountTotal', 'orderEssayAmountToday', sumSales),
  }
}
/**
 * Shared by the user's own chart and the team's chart, so that both cover the same days.
 */
const DAYS = 15
// The member's record is spread first, so the figures below win where a key occurs twice. `myCity`
// still counts a city that he has applied to leave, because `citiesOf` drops only those with
// status 2.
answerFromReadableData(calls.partnershipPlan, dataSelectors.own, ({ member, people, entries }) => ({
  ...memberRecordOf(member),
  totalInvite: people.length,
  monthNewInvite: rowsOfPeriod(people, thisMonth()).length,
  monthNewCommission: sumCommissions(rowsOfPeriod(entries, thisMonth())),
  myCity: members.citiesOf(member.userId).length,
  teamManagement: people.length,
  teamShow: isInternalOrCityPartner(member),
  todayShow: member.standing > 0,
  admin: !!member.admin,
  standingCode: standingCodeOf(member),
  ...COMMISSION_KIND_NAMES,
  list: member.standing ? sumCommissionsByDay(entries, DAYS) : [],
}))
// The team's data is read only for a user with a role; standing 0 gets null instead of an empty
// chart.
answer(calls.getTeamData, (_, { user }) =>
  user.standing ? { list: sumCommissionsByDay(dataSelectors.team(user).entries, DAYS) } : null,
)
answerFromReadableData(memberCalls.getTeamHomeTotalData, dataSelectors.team, totalsOf)
// The `own` selector settles whose data is asked for, and the team's totals are then built from
// that member. `admin` is taken from the third argument, not from the member being looked at.
answerFromReadableData(calls.detailsApi, dataSelectors.own, ({ member }, _, { admin }) => ({
  admin: !!admin,
  ...totalsOf(dataSelectors.team(member)),
}))
answerFromReadableData(memberCalls.getStatisticsData, dataSelectors.all, view => ({
  ...totalsOf(view),
  generalAgentEnterpriseId: 77,
}))
// Both endpoints give the same answer. The cast lets one handler serve the two types.
for (const endpoint of [memberCalls.getPlatformData, calls.getGeneralAgentTotalByManager])
  answerFromReadableData(endpoint as typeof memberCalls.getPlatformData, dataSelectors.all, view => ({
    admin: true,
    ...totalsOf(view),
  }))

// --- news, and today's sales ---
const { allMembers: everybody, personOf, membersInvitedBy: won } = members
// Up to three lines about sales and two about invitations. `allMembers` is sorted newest first, so
// the invitations are the latest ones. `personOf` supplies a nameless account for an unknown id,
// so a missing person can't break the news.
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
  { content: `今日新增用户${rowsOfPeriod(everybody()).length}人` },
  { content: `新增订单${rowsOfPeriod(salesOf(commissions.entries)).length}单` },
])
/**
 * Returns the chain of inviters that leads to this member. It begins with somebody whom nobody has invited, and ends with the member
 * himself.
 */
function inviterChain(member: Account): Account[] {
  // The recursion stops when the inviter is empty or can't be found, so the inviters must not form
  // a circle. For sample member 3104 the ids are 3101, 3102, 3103, 3104.
  const inviter = members.memberOf(member.inviter)
  return inviter ? [...inviterChain(inviter), member] : [member]
}
/**
 * Roots and teams share this shape, so for a team `rootId` holds the id of its leader.
 * `transactionDataInfo` expects that id as `teamId`.
 */
const teamName = ({ userId, nickName }: Account) => ({ rootId: userId, nickName })
// A root has no inviter and has invited at least one person himself; people with neither are left
// out.
answer(memberCalls.getRootIdUserInfo, () =>
  everybody()
    .filter(({ inviter, userId }) => !inviter && won(userId, 1).length)
    .map(teamName),
)
answer(memberCalls.getRootIdSubordinateUser, ({ rootId }) => won(rootId, 1).map(teamName))
// Assigns each sale to a root and a team through the inviters of the person who earned the
// commission, then filters by both.
answerFromReadableData(
  memberCalls.transactionDataInfo,
  dataSelectors.partners,
  ({ entries }, { rootId, teamId, ...period }) => {
    // Returning an empty array from `flatMap` drops a sale, so filtering and mapping need the
    // chain just once.
    const list = filterByPeriod(salesOf(entries), period).flatMap(entry => {
      const owner = personOf(entry.owner)
      // The team is the second link of the chain, however deep the owner sits: for the chain 3101,
      // 3102, 3103, 3104 the root is 3101 and the team 3102. A root's own sale has a single link,
      // so he stands in as his own team.
      const [root, team = root] = inviterChain(owner)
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
    // `sumSales` can take these rows because each still carries the fields of its entry.
    return { list, orderNumber: list.length, orderAmount: sumSales(list) }
  },
)
// `productId` is the position of the group before sorting. It tells rows of one answer apart but
// can shift when sales are added, so don't store it.
answer(memberCalls.getHotProductList, () =>
  Object.entries(groupBy(salesOf(commissions.entries), ({ title }) => title))
    .map(([productSubject, sales], productId) => {
      return { productId, productSubject, orderCount: sales.length, orderAmount: sumSales(sales) }
    })
    .sort((one, other) => other.orderCount - one.orderCount),
)

// --- shops that were opened ---
const OPEN = { id: 0, name: '正常营业' }
// The same constant supplies `statusName` for each shop below, so list and filter agree.
answer(calls.getStoreStatusList, () => [OPEN])
answerPage(calls.getStorePageList, ({ name, phone, storeName, isMy, isToday, isGuarantee }, { user }) => {
  // The flag may arrive as a boolean or as text; `String` covers both.
  const { entries } = String(isMy) === 'true' ? dataSelectors.allOrOwn(user) : dataSelectors.team(user)
  const rows = filterByPeriod(findPurchasesOfNewShops(entries), { today: String(isToday) === 'true' }).map(entry => {
    // The buyer is shown as the shop's owner, and the person who earned the commission as his
    // superior.
    const [buyer, inviter] = [personOf(entry.buyer), personOf(entry.owner)]
    // The edition is recognised by the end of the purchase title and stays empty if no name fits.
    // The shop expires one year after the purchase: bought on 2026-03-05, it ends on 2027-03-05.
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
      standingName: members.STANDING_NAMES[buyer.standing]!,
      parentNumber: String(inviter.number),
      parentMobile: inviter.mobile,
      storeVersionName: SHOP_EDITION_NAMES.find(edition => entry.title.endsWith(edition)) ?? '',
      storeAmount: entry.price,
      createTime: entry.createTime,
      expirationDate: dayjs(entry.createTime).add(1, 'year').format('YYYY-MM-DD'),
    }
  })
  // Runs on finished rows so that a search also finds the substitute shop name made from the
  // nickname. `phone` is compared with the inviter's mobile.
  const isMatching = (row: (typeof rows)[number]) =>
    matchesSearch(name, row.name) && matchesSearch(phone, row.parentMobile) && matchesSearch(storeName, row.storeName)
  return isGuarantee ? [] : rows.filter(isMatching) // none of the sample shops has paid a deposit
})
