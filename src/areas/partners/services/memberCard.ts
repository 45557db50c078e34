import { PartnerStanding, isVerified } from '@/api/account/user'
import type { PartnerTeamMember } from '@/api/partners/programme'
import { isPartner } from '@/areas/partners/services/people'
import { pageUrl } from '@/utils/pages/page'
import { figure, money, parseJson } from '@/utils/text/text'

/** Whose team a list shows, as the page before hands it over. */
export interface StandingInfo {
  nickName?: string
  standingName?: string
  total?: number
}
export const readStandingInfo = (text?: string) => parseJson<StandingInfo>(text, {})

type Person = Pick<PartnerTeamMember, 'userId' | 'number' | 'standing'>

/** Whom somebody has invited, directly and indirectly. */
export const fansRoute = ({ userId, number }: Person, today?: boolean) =>
  pageUrl('/pages_draw/myFans/myFans', { userId, number, ...(today && { today }) })

/** The people of a member: city partners under an internal partner, promoters under a city partner, ordinary users under a promoter; anybody else has invited some. */
export function teamRoute(person: Person, today = false, info?: StandingInfo) {
  const query = { id: person.userId, today, standingInfo: info && JSON.stringify(info) }
  if (!isPartner(person)) return fansRoute(person, today)
  return {
    [PartnerStanding.internal]: pageUrl('/pages_draw/cityPartnerList/cityPartnerList', query),
    [PartnerStanding.city]: pageUrl('/pages_draw/promoterList/promoterList', query),
    [PartnerStanding.promoter]: pageUrl('/pages_invoice/normalList/normalList', query),
  }[Number(person.standing) as 1 | 2 | 3]
}

/** `team`: partners below a partner; `mixed`: also people without a standing, who earn points; `ordinary`: nothing but points. */
export type MemberKind = 'team' | 'mixed' | 'ordinary'
export interface MemberCell {
  label: string
  value?: string | number
  /** The page that a tap opens, or what it does. */
  to?: string | (() => void)
}
/** Who somebody is: his number as `label` calls it, whether his name is proved, his phone. */
export const identityLines = (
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

/** What the card of a member says, and where each part of it leads. */
export function memberCard(row: PartnerTeamMember, kind: MemberKind, today = false) {
  const partner = kind === 'team' || (kind === 'mixed' && isPartner(row))
  const { nickName, standingName, userTotal: total } = row
  const empty = !(Number(total) > 0)
  const team = (today: boolean) => teamRoute(row, today, { nickName, standingName, total })
  const ledger = (sum: PartnerTeamMember['commission'], today: boolean) =>
    partner && Number(sum) !== 0
      ? pageUrl('/pages_draw/accumulatedCommission/accumulatedCommission', { today, userId: row.userId, team: true })
      : undefined

  const cells: MemberCell[] = [
    partner
      ? { label: '查看直/间邀', to: fansRoute(row) }
      : {
          label: '用户总数：',
          value: String(figure(total)),
          to: kind === 'ordinary' ? team(false) : fansRoute(row),
        },
    {
      label: partner ? '佣金(元)：' : '积分：',
      value: money(row.commission),
      to: ledger(row.commission, false),
    },
    { label: '今日新增用户(人)：', value: String(figure(row.todayUserTotal)), to: team(true) },
    {
      label: partner ? '今日新增佣金(元)：' : '今日新增积分：',
      value: money(row.todayCommission),
      to: ledger(row.todayCommission, true),
    },
  ]
  return {
    button: partner ? `他的团队${figure(total)}人` : empty ? '暂无邀请' : '他的邀请',
    /** Missing when the member has invited nobody. */
    to: !partner && empty && !isPartner(row) ? undefined : team(today),
    cells,
  }
}
