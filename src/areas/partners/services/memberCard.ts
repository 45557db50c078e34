import { PartnerStanding, isVerified } from '@/api/account/user'
import type { PartnerTeamMember } from '@/api/partners/programme'
import { isPartner } from '@/areas/partners/services/people'
import { pageUrl } from '@/utils/pages/page'
import { valueOrNone, parseJson } from '@/utils/text/text'
import { formatAmount } from '@/utils/text/money'

/** The member whose team a list shows. The page that opens the list passes this data on in the address. */
export interface TeamLeader {
  nickName?: string
  standingName?: string
  total?: number
}
export const parseTeamLeader = (text?: string) => parseJson<TeamLeader>(text, {})

type Person = Pick<PartnerTeamMember, 'userId' | 'number' | 'standing'>

/** Returns the address of the page with the users whom a member has invited. */
export const invitedUsersPageUrl = ({ userId, number }: Person, today?: boolean) =>
  pageUrl('/pages_draw/myFans/myFans', { userId, number, ...(today && { today }) })

/**
 * Returns the address of the page with a member's team. For an internal partner it lists city partners, for a city partner promoters, for a
 * promoter ordinary users. All other members have no team: for them, the page lists the users whom they have invited.
 */
export function teamPageUrl(person: Person, today = false, info?: TeamLeader) {
  const query = { id: person.userId, today, standingInfo: info && JSON.stringify(info) }
  if (!isPartner(person)) return invitedUsersPageUrl(person, today)
  return {
    [PartnerStanding.internal]: pageUrl('/pages_draw/cityPartnerList/cityPartnerList', query),
    [PartnerStanding.city]: pageUrl('/pages_draw/promoterList/promoterList', query),
    [PartnerStanding.promoter]: pageUrl('/pages_invoice/normalList/normalList', query),
  }[Number(person.standing) as 1 | 2 | 3]
}

/**
 * The members that a list contains. `team`: partners. `mixed`: also users without a role, who earn points instead of commissions.
 * `ordinary`: only users without a role.
 */
export type MemberListKind = 'team' | 'mixed' | 'ordinary'
export interface MemberCardCell {
  label: string
  value?: string | number
  /** The address of the page that a tap on the figure opens, or the function that the tap calls. */
  to?: string | (() => void)
}
/**
 * Returns two lines that say who a member is. The first one contains his number, with `label` in front of it, and whether his real name has
 * been checked. The second one contains his phone number.
 */
export const describeIdentity = (
  { number, mobile, authenticationStatus }: { number?: string; mobile?: string; authenticationStatus?: number },
  name?: string,
  label = '编码',
) => [
  [
    ...(number ? [`${label}：${number}`] : []),
    isVerified({ authenticationStatus }) ? `已实名${name ? `:${name}` : ''}` : '未实名',
  ].join(' · '),
  `手机号：${mobile ?? ''}`,
]

/** Returns the content of a member's card, with the pages that its parts open. */
export function createMemberCard(row: PartnerTeamMember, kind: MemberListKind, today = false) {
  const isPartnerCard = kind === 'team' || (kind === 'mixed' && isPartner(row))
  const { nickName, standingName, userTotal: total } = row
  const hasInvitedNobody = !(Number(total) > 0)
  const team = (today: boolean) => teamPageUrl(row, today, { nickName, standingName, total })
  const ledger = (sum: PartnerTeamMember['commission'], today: boolean) =>
    isPartnerCard && Number(sum) !== 0
      ? pageUrl('/pages_draw/accumulatedCommission/accumulatedCommission', { today, userId: row.userId, team: true })
      : undefined

  const cells: MemberCardCell[] = [
    isPartnerCard
      ? { label: '查看直/间邀', to: invitedUsersPageUrl(row) }
      : {
          label: '用户总数：',
          value: String(valueOrNone(total)),
          to: kind === 'ordinary' ? team(false) : invitedUsersPageUrl(row),
        },
    {
      label: isPartnerCard ? '佣金(元)：' : '积分：',
      value: formatAmount(row.commission),
      to: ledger(row.commission, false),
    },
    { label: '今日新增用户(人)：', value: String(valueOrNone(row.todayUserTotal)), to: team(true) },
    {
      label: isPartnerCard ? '今日新增佣金(元)：' : '今日新增积分：',
      value: formatAmount(row.todayCommission),
      to: ledger(row.todayCommission, true),
    },
  ]
  return {
    button: isPartnerCard ? `他的团队${valueOrNone(total)}人` : hasInvitedNobody ? '暂无邀请' : '他的邀请',
    /** The link is missing when the member has invited nobody, because there is no page to open. */
    to: !isPartnerCard && hasInvitedNobody && !isPartner(row) ? undefined : team(today),
    cells,
  }
}
