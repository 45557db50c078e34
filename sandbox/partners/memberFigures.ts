// what the partner programme tells of its members: to administrators of all, to partners of their own people
import dayjs from 'dayjs'
import type { Endpoint } from '@/api/endpoint'
import * as statistics from '@/api/partners/statistics'
import { sameId, type Id } from '@/utils/text/id'
import { people, userOf, type Account } from '../accounts'
import { answer, pageOf, Refusal, type Caller } from '../answers'
import { commissionsOf } from './commissions'
import { team } from './marketing'
import { fen } from '../shopping/products'

type Member = (typeof team)[number]
const PROMOTER = 3
const day = (place: number) => dayjs().subtract(place, 'day').format('YYYY-MM-DD 09:24:08')
const refused = () => new Refusal(30001, '无权限访问')
const sum = (amounts: (number | string | undefined)[]) =>
  amounts.reduce<number>((all, one) => all + fen(one ?? 0), 0) / 100

/** Everybody below a user: the whole team, for a promoter its first six. */
const below = ({ admin, standing }: Account) =>
  admin || (standing && standing !== PROMOTER) ? team : standing ? team.slice(0, 6) : []
/** Whom the user has won himself, or with `indirect` these. A member's own people come after him in the team, two each. */
function invited(user: Account, userId: Id | null | undefined, indirect: boolean): Member[] {
  if (!userId || sameId(userId, user.userId)) return below(user).filter((_, place) => place % 2 === (indirect ? 1 : 0))
  const childrenOf = (place: number) => [2 * place + 1, 2 * place + 2].filter(child => team[child])
  const place = team.findIndex(member => sameId(member.userId, userId))
  const children = place < 0 ? [] : childrenOf(place)
  return (indirect ? children.flatMap(childrenOf) : children).map(child => team[child]!)
}
const picture = (userId: Id) => userOf(userId)?.headImg ?? ''
const faceOf = ({ userId, nickName }: Member) => ({ userId, nickName, headImg: picture(userId) })
const rowOf = (member: Member) => ({
  ...faceOf(member),
  createTime: day(member.userId % 60),
  commission: member.commission,
  invitationNumber: member.userTotal,
})

/** Only administrators may ask, or whoever has that member among his people. */
function tell<Body extends { userId?: Id | null }, Data>(
  endpoint: Endpoint<Body, Data>,
  give: (body: Body, user: Account) => NoInfer<Data>,
) {
  answer(endpoint, (body, { user }: Caller) => {
    const { userId } = body
    const may = !userId || sameId(userId, user.userId) || below(user).some(member => sameId(member.userId, userId))
    return may ? give(body, user) : refused()
  })
}
function administer<Body, Data>(endpoint: Endpoint<Body, Data>, give: (body: Body) => NoInfer<Data>) {
  answer(endpoint, (body, { user }: Caller) => (user.admin ? give(body) : refused()))
}

// --- the levels, the cities ---
const ofLevel = (standing: Id | null) => team.filter(member => member.standing === Number(standing ?? PROMOTER))
administer(statistics.getStandingData, ({ standing, today }) => {
  const members = ofLevel(standing)
  const totalCommission = sum(members.map(({ commission, todayCommission }) => (today ? todayCommission : commission)))
  return { totalUser: members.length, totalCommission, totalSalesVolume: totalCommission * 12 }
})
administer(statistics.getStandingPageList, ({ standing, today, ...query }) => {
  const members = ofLevel(standing)
  const newcomers = members.filter(({ todayUserTotal }) => todayUserTotal)
  const { data } = pageOf((today ? newcomers : members).map(rowOf), query)
  return { data, totalUser: members.length, todayUser: newcomers.length }
})
administer(statistics.getInsidePartnerPageList, ({ standing, ...query }) =>
  pageOf(
    ofLevel(standing).map(member => ({
      ...rowOf(member),
      mobile: member.mobile,
      cityNumber: member.userTotal % 5,
      promoterNumber: member.userTotal,
      salesVolume: member.commission * 12,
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
        salesVolume: member.commission * 12,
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
const commissionOf = (user: Account, userId: Id) => {
  const part = (indirect: boolean) => sum(invited(user, userId, indirect).map(({ commission }) => commission / 10))
  const [invitationCommission, indirectCommission, otherCommission] = [part(false), part(true), 12.5]
  const totalCommission = sum([invitationCommission, indirectCommission, otherCommission])
  return { totalCommission, invitationCommission, indirectCommission, otherCommission }
}
const invitesOf = (user: Account, userId: Id) => {
  const [directNumber, indirectNumber] = [false, true].map(indirect => invited(user, userId, indirect).length)
  return { directNumber: directNumber!, indirectNumber: indirectNumber!, totalNumber: directNumber! + indirectNumber! }
}
const memberOf = (userId: Id) => team.find(member => sameId(member.userId, userId)) ?? team[0]!
tell(statistics.getHisInvite, ({ userId }, user) => invitesOf(user, userId))
tell(statistics.getHisCommission, ({ userId }, user) => commissionOf(user, userId))
tell(statistics.getUserMarketingInfo, ({ userId }, user) => {
  const { standing, standingName, number, commission, ...member } = memberOf(userId)
  const { directNumber: invitationNumber, indirectNumber } = invitesOf(user, userId)
  const { nickName, headImg } = faceOf({ ...member, standing, standingName, number, commission })
  const createTime = day(member.userId % 60)
  return { nickName, headImg, standing, standingName, number, commission, createTime, invitationNumber, indirectNumber }
})
tell(statistics.getsmMarketingInfo, ({ userId }, user) => {
  const { standing, standingName, number, mobile, ...member } = memberOf(userId)
  return {
    ...faceOf({ ...member, standing, standingName, number, mobile }),
    standing,
    standingName,
    number,
    mobile: mobile.replace(/(\d{3})\d{4}/, '$1****'),
    idCard: '已实名',
    creteTime: day(member.userId % 60),
    location: standing === 2 ? ['杭州市-西湖区', '宁波市', '温州市'] : [],
    ...commissionOf(user, userId),
    ...invitesOf(user, userId),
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
  pageOf(invited(user, userId, type === 2).map(rowOf), query),
)
answer(statistics.getStraightInterLigature, ({ type }, { user }) => {
  const members = invited(user, null, type === 2)
  const [invitationNumber, invitationCommission] = [members.length, sum(members.map(({ commission }) => commission))]
  return {
    invitationNumber,
    invitationCommission,
    monthInvitationNumber: 3,
    monthInvitationCommission: 108,
    todayInvitationNumber: 1,
    todayInvitationCommission: 12,
  }
})
tell(statistics.getInviteDetail, ({ userId, type, ...query }, user) =>
  pageOf(
    [false, true]
      .flatMap(indirect => invited(user, userId, indirect).map(member => ({ ...member, straight: !indirect })))
      .filter(({ standing }) => type === 1 || standing === type)
      .map(member => ({
        ...faceOf(member),
        straight: member.straight,
        standingName: member.standingName,
        totalNumber: member.userTotal,
        salesVolume: member.commission * 12,
        commission: member.commission,
      })),
    query,
  ),
)

// --- commissions by kind ---
const KINDS = ['noPlatformCommission', 'platformCommission', 'aloneCommission', 'stimulateCommission'] as const
const entriesOf = (userId: Id) =>
  commissionsOf(userId).map(entry => {
    const buyer = team[entry.id % team.length]!
    return {
      ...faceOf(buyer),
      createTime: entry.createTime!,
      commission: entry.commission!,
      businessTypeName: entry.promotionBusinessName,
      commissionType: (entry.id % 4) + 1,
      promoterUsertype: ((entry.id >> 2) % 2) as 0 | 1,
    }
  })
const isToday = ({ createTime }: { createTime: string }) => createTime.startsWith(dayjs().format('YYYY-MM-DD'))
const worth = (rows: { commission: number | string }[]) => sum(rows.map(({ commission }) => commission))
answer(statistics.myWallet, (_, { user }) => {
  const entries = entriesOf(user.userId)
  const paid = commissionsOf(user.userId).filter(({ state }) => state === 3)
  const kinds = KINDS.flatMap((name, place) => {
    const rows = entries.filter(({ commissionType }) => commissionType === place + 1)
    return [
      [name, worth(rows)],
      [`today${name[0]!.toUpperCase()}${name.slice(1)}`, worth(rows.filter(isToday))],
    ]
  })
  return {
    ...(Object.fromEntries(kinds) as Record<(typeof KINDS)[number], number>),
    totalCommission: worth(entries),
    todayCommission: worth(entries.filter(isToday)),
    withdrawnCommission: sum(paid.map(({ commission }) => commission)),
    noWithdrawalCommission: worth(entries) - sum(paid.map(({ commission }) => commission)),
    frozenCommission: 0,
  } as statistics.WalletSummary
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
    return { data: pageOf(rows, query).data, commission: worth(rows), todaycCommission: worth(rows.filter(isToday)) }
  })
