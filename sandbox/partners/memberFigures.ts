// what the partner programme tells of its members: to administrators of all, to partners of their own people
import dayjs from 'dayjs'
import type { Endpoint } from '@/api/endpoint'
import { corporatePerformance, getUserCommission, standingDataInfo } from '@/api/partners/programme'
import * as statistics from '@/api/partners/statistics'
import { sameId, type Id } from '@/utils/text/id'
import { sumYuan } from '@/utils/text/text'
import { people, userOf, type Account } from '../accounts'
import { answer, pageOf, Refusal, type Caller } from '../answers'
import { commissions, commissionsOf, earnedBy, total, walletOf } from './commissions'
import { boundTo, IDENTITIES, isToday, joinedOf, newcomers, team, teamOf, won, type Member } from './members'

const refused = () => new Refusal(30001, '无权限访问')
const whose = (user: Account, userId: Id | null | undefined) => userId || user.userId
const picture = (userId: Id) => userOf(userId)?.headImg ?? ''
const faceOf = ({ userId, nickName }: Member) => ({ userId, nickName, headImg: picture(userId) })
const rowOf = (member: Member) => ({
  ...faceOf(member),
  createTime: joinedOf(member),
  commission: member.commission,
  invitationNumber: won(member.userId).length,
})

/** Only administrators may ask, or whoever has that member among his people. */
function tell<Body extends { userId?: Id | null }, Data>(
  endpoint: Endpoint<Body, Data>,
  give: (body: Body, user: Account) => NoInfer<Data>,
) {
  answer(endpoint, (body, { user }: Caller) => {
    const { userId } = body
    const may =
      !userId || sameId(userId, user.userId) || teamOf(user.userId).some(member => sameId(member.userId, userId))
    return may ? give(body, user) : refused()
  })
}
function administer<Body, Data>(endpoint: Endpoint<Body, Data>, give: (body: Body) => NoInfer<Data>) {
  answer(endpoint, (body, { user }: Caller) => (user.admin ? give(body) : refused()))
}

// --- the levels, the cities ---
const soldBy = (member: Member) => walletOf(earnedBy([member])).totalSaleroom
const ofLevel = (standing: Id | null) => team.filter(member => member.standing === Number(standing ?? 3))
administer(statistics.getStandingData, ({ standing, today }) => {
  const members = ofLevel(standing)
  const wallet = walletOf(earnedBy(members))
  return {
    totalUser: members.length,
    totalCommission: today ? wallet.todayCommission : wallet.totalCommission,
    totalSalesVolume: today ? wallet.todaySaleroom : wallet.totalSaleroom,
  }
})
administer(statistics.getStandingPageList, ({ standing, today, ...query }) => {
  const members = ofLevel(standing)
  const fresh = newcomers(members)
  const { data } = pageOf((today ? fresh : members).map(rowOf), query)
  return { data, totalUser: members.length, todayUser: fresh.length }
})
administer(statistics.getInsidePartnerPageList, ({ standing, ...query }) =>
  pageOf(
    ofLevel(standing).map(member => ({
      ...rowOf(member),
      mobile: member.mobile,
      cityNumber: teamOf(member.userId).filter(({ standing }) => standing === 2).length,
      promoterNumber: teamOf(member.userId).filter(({ standing }) => standing === 3).length,
      salesVolume: soldBy(member),
    })),
    query,
  ),
)
const provinces = [
  ['330000', '浙江省', 6],
  ['320000', '江苏省', 3],
  ['440000', '广东省', 1],
  ['540000', '西藏自治区', 0],
] as const
const partnersOf = (place: number) => team.slice(place * 6, place * 6 + provinces[place]![2])
administer(statistics.regionalDistributionMap, () =>
  provinces.map(([provinceId, provinceName, count], place) => ({
    provinceId,
    provinceName,
    count,
    headImg: partnersOf(place).map((_, index) => people.users[index % people.users.length]!.headImg),
  })),
)
administer(statistics.findProvince, ({ provinceId }) => {
  const place = provinces.findIndex(([id]) => id === provinceId)
  return partnersOf(place).map(member => ({
    ...faceOf(member),
    location: `${provinces[place]![1]}-第${member.userId % 9}区`,
  }))
})
administer(statistics.getCityUserList, ({ keyWork, provinceId, ...query }) =>
  pageOf(
    team
      .map((member, place) => ({
        ...rowOf(member),
        mobile: member.mobile,
        province: provinces[place % 3]!,
        salesVolume: soldBy(member),
        allLocations: provinces[place % 3]![1],
      }))
      .filter(
        ({ nickName, mobile, allLocations, province }) =>
          `${nickName} ${mobile} ${allLocations}`.includes(keyWork) && (!provinceId || province[0] === `${provinceId}`),
      )
      .map(({ province: _province, mobile: _mobile, ...row }) => row),
    query,
  ),
)

// --- one member ---
const commissionOf = (userId: Id) => {
  const entries = commissionsOf(userId)
  const part = (relation: string) => total(entries.filter(({ incomeRelation }) => incomeRelation === relation))
  return {
    totalCommission: total(entries),
    invitationCommission: part('直接推荐'),
    indirectCommission: part('间接推荐'),
    otherCommission: 0,
  }
}
const invitesOf = (userId: Id) => {
  const [directNumber, indirectNumber] = [won(userId).length, won(userId, true).length]
  return { directNumber, indirectNumber, totalNumber: directNumber + indirectNumber }
}
const memberOf = (userId: Id) => team.find(member => sameId(member.userId, userId)) ?? team[0]!
tell(statistics.getHisInvite, ({ userId }, user) => invitesOf(whose(user, userId)))
tell(statistics.getHisCommission, ({ userId }, user) => commissionOf(whose(user, userId)))
tell(statistics.getUserMarketingInfo, ({ userId }, user) => {
  const member = memberOf(userId)
  const { directNumber: invitationNumber, indirectNumber } = invitesOf(whose(user, userId))
  return {
    ...faceOf(member),
    standing: member.standing,
    standingName: IDENTITIES[member.standing]!,
    number: member.number,
    commission: member.commission,
    createTime: joinedOf(member),
    invitationNumber,
    indirectNumber,
  }
})
tell(statistics.getsmMarketingInfo, ({ userId }, user) => {
  const member = memberOf(userId)
  const { standing, number, mobile } = member
  return {
    ...faceOf(member),
    standing,
    standingName: IDENTITIES[standing]!,
    number,
    idCard: '已实名',
    mobile: mobile.replace(/(\d{3})\d{4}/, '$1****'),
    creteTime: joinedOf(member),
    location: standing === 2 ? ['杭州市-西湖区', '宁波市', '温州市'] : [],
    ...commissionOf(whose(user, userId)),
    ...invitesOf(whose(user, userId)),
  }
})
const week = (userId: Id, time: string) =>
  Array.from({ length: 7 }, (_, place) => ({
    label: dayjs(time).add(place, 'day').format('MM-DD'),
    value: (Number(userId) * 7 + dayjs(time).add(place, 'day').date() * 5) % 23,
  }))
tell(statistics.getCommissionTrendChart, ({ userId, time }) => {
  const days = week(userId, time)
  return { dateTimeList: days.map(({ label }) => label), orderNumberList: days.map(({ value }) => value * 3) }
})
tell(statistics.getPersonnelInvitationTrendChart, ({ userId, time }) => {
  const days = week(userId, time)
  return {
    direct: { dateTime: days.map(({ label }) => label), number: days.map(({ value }) => value % 7) },
    indirect: { number: days.map(({ value }) => value % 5) },
  }
})

// --- whom he has won, what that has brought ---
tell(statistics.getInvitation, ({ userId, type, ...query }, user) =>
  pageOf(won(whose(user, userId), type === 2).map(rowOf), query),
)
answer(statistics.getStraightInterLigature, ({ type }, { user }) => {
  const members = won(user.userId, type === 2)
  const month = members.filter(member => joinedOf(member).startsWith(dayjs().format('YYYY-MM')))
  const brought = (people: Member[]) => [people.length, total(earnedBy(people))] as const
  const [invitationNumber, invitationCommission] = brought(members)
  const [monthInvitationNumber, monthInvitationCommission] = brought(month)
  const [todayInvitationNumber, todayInvitationCommission] = brought(newcomers(members))
  return {
    invitationNumber,
    invitationCommission,
    monthInvitationNumber,
    monthInvitationCommission,
    todayInvitationNumber,
    todayInvitationCommission,
  }
})
tell(statistics.getInviteDetail, ({ userId, type, ...query }, user) =>
  pageOf(
    [false, true]
      .flatMap(indirect => won(whose(user, userId), indirect).map(member => ({ member, straight: !indirect })))
      .filter(({ member }) => type === 1 || member.standing === type)
      .map(({ member, straight }) => ({
        ...faceOf(member),
        straight,
        standingName: IDENTITIES[member.standing]!,
        totalNumber: teamOf(member.userId).length,
        salesVolume: soldBy(member),
        commission: member.commission,
      })),
    query,
  ),
)

// --- the user's own figures, and those of each level for administrators ---
const purseOf = ({ userId }: Account) => {
  const wallet = walletOf(commissionsOf(userId))
  return { ...wallet, noWithdrawalCommission: wallet.availableCommission }
}
const shownOf = ({ headImg, nickName, number, mobile }: Account) => ({ headImg, nickName, number: `${number}`, mobile })
answer(statistics.getMyCommission, (_, { user }) => ({ ...shownOf(user), ...purseOf(user) }))
answer(statistics.getPromotionData, (_, { user }) => {
  const { directNumber, indirectNumber } = invitesOf(user.userId)
  const { invitationCommission, indirectCommission } = commissionOf(user.userId)
  return {
    standing: user.standing,
    standingName: user.standing ? IDENTITIES[user.standing]! : '',
    totalDirectNumber: directNumber,
    totalIndirectNumber: indirectNumber,
    totalDirectCommission: invitationCommission,
    totalIndirectCommission: indirectCommission,
  }
})
answer(getUserCommission, (_, { user }) => {
  const entries = user.admin ? commissions.entries : commissionsOf(user.userId)
  const shops = walletOf(entries.filter(({ productType }) => productType === 3))
  return {
    ...walletOf(entries),
    shopTotalSaleroom: shops.totalSaleroom,
    shopTodaySaleroom: shops.todaySaleroom,
    shopTotalOrderCount: shops.totalOrderCount,
    shopTodayOrderCount: shops.todayOrderCount,
    shopTotalCommission: shops.totalCommission,
    todayShopTotalCommission: shops.todayCommission,
    shopCount: teamOf(user.userId).length,
    todayShopCount: newcomers(teamOf(user.userId)).length,
  }
})
administer(standingDataInfo, () =>
  [3, 2, 1].map(standing => {
    const members = ofLevel(standing)
    const [bound, managed] = [boundTo(members), boundTo(members, true)]
    return {
      ...walletOf(earnedBy(members)),
      totalStandingNumber: members.length,
      todayStandingNumber: newcomers(members).length,
      totalNumber: bound.length,
      todayNumber: newcomers(bound).length,
      straightTubeTotalNumber: managed.length,
      straightTubeTodayNumber: newcomers(managed).length,
    }
  }),
)
administer(corporatePerformance, () => {
  const members = ofLevel(0)
  return { ...walletOf(earnedBy(members)), totalNumber: members.length, todayNumber: newcomers(members).length }
})

// --- commissions by kind ---
const KINDS = ['noPlatformCommission', 'platformCommission', 'aloneCommission', 'stimulateCommission'] as const
const entriesOf = (userId: Id) =>
  commissionsOf(userId).map(entry => {
    const buyer = team[entry.id % team.length]!
    return {
      ...faceOf(buyer),
      createTime: entry.createTime!,
      commission: entry.usableCommission ?? entry.commission!,
      businessTypeName: entry.promotionBusinessName,
      commissionType: (entry.id % 4) + 1,
      promoterUsertype: ((entry.id >> 2) % 2) as 0 | 1,
    }
  })
const worth = (rows: { commission: number | string }[]) => sumYuan(rows.map(({ commission }) => commission))
const today = <Row extends { createTime: string }>(rows: Row[]) => rows.filter(row => isToday(row.createTime))
answer(statistics.myWallet, (_, { user }) => {
  const entries = entriesOf(user.userId)
  const kinds = KINDS.flatMap((name, place) => {
    const rows = entries.filter(({ commissionType }) => commissionType === place + 1)
    return [
      [name, worth(rows)],
      [`today${name[0]!.toUpperCase()}${name.slice(1)}`, worth(today(rows))],
    ]
  })
  return { ...Object.fromEntries(kinds), ...purseOf(user) } as statistics.WalletSummary
})
tell(statistics.getCommissionDetail, ({ userId, commissionType, ...query }) =>
  pageOf(
    entriesOf(userId).filter(({ promoterUsertype }) => !commissionType || promoterUsertype + 1 === commissionType),
    query,
  ),
)
for (const endpoint of [statistics.getCommissionPageList, statistics.getCommodityTypeCommissionDetail])
  tell(endpoint, ({ userId, commissionType, inviteType, ...query }, user) => {
    const all = !userId && user.admin && endpoint === statistics.getCommodityTypeCommissionDetail
    const rows = (all ? team.flatMap(member => entriesOf(member.userId)) : entriesOf(userId ?? user.userId)).filter(
      row => row.commissionType === Number(commissionType) && row.promoterUsertype === inviteType,
    )
    return { data: pageOf(rows, query).data, commission: worth(rows), todaycCommission: worth(today(rows)) }
  })
