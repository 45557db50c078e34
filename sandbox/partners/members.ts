// The members of the partner programme, with their roles (`standing`), their inviters and their cities.
import type { PartnerStanding } from '@/api/account/user'
import type { DistrictChoice, QuitApplication } from '@/api/partners/programme'
import { sameId, type Id } from '@/utils/text/id'
import { account, visitorAccount, accountStore, portraitOf, userOf, type Account } from '../accounts'
import { ago, newestFirst, now } from '../clock'
import { createSandboxData } from '../sandboxData'

export const STANDING_INTERNAL_PARTNER = 1
export const STANDING_CITY_PARTNER = 2
export const STANDING_PROMOTER = 3
export const STANDING_NAMES = ['普通用户', '内部合伙人', '城市合伙人', '推广达人']

/**
 * Members who have no login in the sandbox: name, role in the partner programme, id of the inviter, days since they joined, level of
 * membership.
 */
const samples: [string, PartnerStanding | 0, Id, number, number?][] = [
  ['苏晚晴', 0, 1008, 12],
  ['顾北辰', STANDING_INTERNAL_PARTNER, '', 390, 1],
  ['程小满', STANDING_CITY_PARTNER, 3101, 280, 1],
  ['叶知秋', STANDING_PROMOTER, 3102, 190],
  ['江临', 0, 3103, 75],
  ['唐糖', STANDING_PROMOTER, 1005, 240, 1],
  ['宋时雨', 0, 1005, 210, 1],
  ['陆听澜', 0, 1005, 170],
  ['许星河', 0, 1005, 121, 1],
  ['温以宁', STANDING_PROMOTER, 1005, 96],
  ['周既明', 0, 1005, 60],
  ['林疏影', 0, 1005, 33, 1],
  ['沈知意', 0, 1005, 9],
  ['何清越', 0, 1007, 140, 1],
  ['方若谷', 0, 1007, 88],
  ['白晓舟', 0, 1007, 41],
  ['秦慕远', 0, 1007, 6],
  ['蒋云舒', 0, 3105, 130],
  ['韩子墨', 0, 3106, 110, 1],
  ['罗青山', 0, 3106, 20],
  ['谢安澜', STANDING_CITY_PARTNER, 1008, 260, 1],
  ['梁雨桐', STANDING_CITY_PARTNER, 1008, 150],
  ['曹亦安', 0, 3120, 70, 1],
  ['孟初夏', 0, '', 45],
  ['傅明川', 0, '', 15],
]
const sample = ([nickName, standing, inviter, days, memberlevel = 0]: (typeof samples)[number], index: number) => {
  const id = 3100 + index
  const verifiedFields = standing && { authenticationStatus: 1, realName: nickName, partner: 1 }
  return account('', id, nickName, {
    standing,
    memberlevel,
    inviter,
    headImg: portraitOf(id),
    mobile: `139000031${String(index).padStart(2, '0')}`,
    createTime: ago(days * 1440 + index * 47, 'minute'),
    ...verifiedFields,
  })
}

export interface City {
  id: number
  userId: Id
  address: string
  codes: string
  creteTime: string
  /** The state of a partner's city: 0 he has the city, 1 he has applied to leave it, 2 he has left it. */
  status: 0 | 1 | 2
  /** Only set when the partner has paid a fee for the city. He gets this fee back when he leaves the city. */
  year?: Id
  /** The partner's application to leave the city. */
  quit?: QuitApplication
}
const city = (id: number, userId: Id, address: string, codes: string, creteTime: string, year?: Id): City => ({
  id,
  userId,
  address,
  codes,
  creteTime,
  year,
  status: 0,
})
export const partnerProgramme = createSandboxData<{
  people: Account[]
  cities: City[]
  codes: Record<Id, string>
  next: number
}>(() => ({
  people: samples.map(sample),
  cities: [
    city(61, 1005, '浙江省-杭州市-西湖区', '330000-330100-330103', ago(290), 1),
    city(62, 1005, '江苏省-苏州市', '320000-320500', ago(200)),
    city(63, 3102, '江苏省-南京市', '320000-320100', ago(250), 1),
    city(64, 3120, '浙江省-宁波市', '330000-330200', ago(230), 1),
    city(65, 3121, '广东省-深圳市-南山区', '440000-440300-440303', ago(120), 1),
  ],
  codes: { 1005: 'A1b' },
  next: 8850,
}))

/** All users and members, the newest first. */
export const allMembers = () => newestFirst([...accountStore.users, ...partnerProgramme.people])
export const memberOf = (id?: Id | null) =>
  id ? (userOf(id) ?? partnerProgramme.people.find(({ userId }) => sameId(userId, id))) : undefined
/** Like `memberOf`, but returns a nameless account if there is no member with this id. */
export const personOf = (id?: Id | null) => memberOf(id) ?? visitorAccount
/** The user to whom a referral code belongs. It can be a code that he has chosen himself, or the one that the platform has given him. */
export const ownerOfReferralCode = (code = '') =>
  accountStore.users.find(
    ({ userId, promotionCode }) => code && [promotionCode, partnerProgramme.codes[userId]].includes(code),
  )

/** How a member is connected with `owner`: 1 invited by him, 2 invited by somebody whom he has invited, 0 not connected. */
export function invitationLevelOf({ inviter }: Account, owner: Id) {
  if (!inviter) return 0
  if (sameId(inviter, owner)) return 1
  return sameId(memberOf(inviter)?.inviter, owner) ? 2 : 0
}
export const membersInvitedBy = (userId: Id, invitationLevel: 1 | 2) =>
  allMembers().filter(member => invitationLevelOf(member, userId) === invitationLevel)
export const teamOf = (userId: Id) => allMembers().filter(member => invitationLevelOf(member, userId))
/** All members of the teams of these partners, or with `onlyInvited` only those whom the partners have invited themselves. */
export const membersOfTeams = (partners: Account[], onlyInvited = false) =>
  allMembers().filter(member =>
    partners.some(({ userId }) =>
      onlyInvited ? invitationLevelOf(member, userId) === 1 : invitationLevelOf(member, userId),
    ),
  )
/**
 * Whether a user may read the data of the member `id`. He may read his own data, and those of all members whom he has invited, directly or
 * through others. Administrators may read everything.
 */
export function canReadMember(user: Account, id?: Id | null): boolean {
  if (!id || user.admin || sameId(id, user.userId)) return true
  const inviter = memberOf(id)?.inviter
  return !!inviter && canReadMember(user, inviter)
}

export const filterByStanding = (members: Account[], standing?: Id | null) =>
  members.filter(member => !Number(standing) || member.standing === Number(standing))

// --- the cities of a partner, and changes of his standing ---
export const citiesOf = (userId: Id) =>
  partnerProgramme.cities.filter(row => sameId(row.userId, userId) && row.status < 2)
/** Makes a user a city partner, or a promoter if `district` is empty. A user who already has a higher role keeps it. */
export function makePartner(member: Account, district: DistrictChoice[], paid = false) {
  for (const { text, value } of district)
    if (!citiesOf(member.userId).some(({ codes }) => codes === value))
      partnerProgramme.cities.push(
        city(partnerProgramme.next++, member.userId, text, value, now(), paid ? 1 : undefined),
      )
  const standing = district.length ? STANDING_CITY_PARTNER : STANDING_PROMOTER
  Object.assign(member, { partner: 1, standing: Math.min(member.standing || standing, standing) })
}
/** Takes a city away from a partner. If it was his last city, he becomes a promoter again. */
export function takeCityFromPartner(formerCity: City) {
  formerCity.status = 2
  const member = memberOf(formerCity.userId)!
  if (member.standing === STANDING_CITY_PARTNER && !citiesOf(member.userId).length) member.standing = STANDING_PROMOTER
}
