// whom partners have won: the made-up team of the programme, and everybody who has registered by an invitation
import dayjs from 'dayjs'
import type { PartnerStanding } from '@/api/account/user'
import { sameId, type Id } from '@/utils/text/id'
import { people, userOf, type Account } from '../accounts'
import { ownerOf } from './marketing'
import { ago } from '../clock'

export const IDENTITIES = ['普通用户', '内部合伙人', '城市合伙人', '推广达人']
/** How many of the team the demo accounts have won; nobody else has begun with any. */
const WON: Record<string, number> = { admin: 25, internal: 25, partner: 25, promoter: 6 }

const names = ['苏晚晴', '顾北辰', '程小满', '叶知秋', '江临', '唐糖', '宋时雨']
export const team = Array.from({ length: 25 }, (_, place) => ({
  userId: 3100 + place,
  nickName: place === 1 ? 'A&B "50%"' : `${names[place % names.length]}${place > 6 ? place : ''}`,
  standing: (place % 4) as PartnerStanding | 0,
  number: String(80263100 + place),
  mobile: `139000031${String(place).padStart(2, '0')}`,
  /** All that he has earned, and how much of it today. */
  commission: place * 36,
  todayCommission: place && place % 5 === 0 ? 12 : 0,
}))
export type Member = (typeof team)[number]
const placeOf = (userId: Id) => team.findIndex(member => sameId(member.userId, userId))
const memberOf = ({ userId, nickName, number, mobile }: Account): Member => ({
  userId: Number(userId),
  nickName,
  number: String(number),
  mobile,
  standing: 0,
  commission: 0,
  todayCommission: 0,
})
export const memberById = (id: Id) =>
  team.find(({ userId }) => sameId(userId, id)) ?? (userOf(id)?.invitedWith ? memberOf(userOf(id)!) : undefined)
/** The others of the team came one a day. */
export const joinedOf = ({ userId }: Member) => userOf(userId)?.joined ?? ago(placeOf(userId))

const guestsOf = (inviter: Id) =>
  people.users.filter(({ invitedWith }) => invitedWith && ownerOf(invitedWith)?.userId === inviter).map(memberOf)
/** An internal partner has won a city partner, he a promoter, he an ordinary user. */
const below = (place: number) => (place % 4 && team[place + 1] ? [place + 1] : [])
/** Whom somebody has won himself, or with `indirect` whom these have won. */
export function won(userId: Id, indirect = false): Member[] {
  const place = placeOf(userId)
  if (place >= 0) return (indirect ? below(place).flatMap(below) : below(place)).map(other => team[other]!)
  const all = team.slice(0, WON[userOf(userId)?.role ?? ''] ?? 0)
  const guests = guestsOf(userId)
  return [
    ...(indirect ? guests.flatMap(guest => guestsOf(guest.userId)) : guests),
    ...all.filter((_, place) => place % 2 === Number(indirect)),
  ]
}
export const teamOf = (userId: Id) =>
  [...won(userId), ...won(userId, true)].sort((one, other) => one.userId - other.userId)
/** Everybody below these partners, or with `managed` whom they have won themselves. */
export const boundTo = (partners: Member[], managed = false) => {
  const bound = partners.flatMap(({ userId }) => (managed ? won(userId) : teamOf(userId)))
  return team.filter(member => bound.includes(member))
}
export const isToday = (time = '') => time.startsWith(dayjs().format('YYYY-MM-DD'))
export const newcomers = (members: Member[]) => members.filter(member => isToday(joinedOf(member)))
