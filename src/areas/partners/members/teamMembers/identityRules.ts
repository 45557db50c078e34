import { PartnerStanding } from '@/api/account/user'
import type { CommissionGradeRow, StatusLevelInfo, TeamMemberEntry } from '@/api/partners/members'

/**
 * Whether the user `me` may change the role of a member. The roles of internal partners and city partners can't be changed, nor the role of
 * a member who has the same role as the user. A promoter can't change any role.
 */
export function judgmentShow({ standing }: Pick<TeamMemberEntry, 'standing'>, me?: StatusLevelInfo) {
  const memberRole = Number(standing) || 0
  return (
    !!me?.statusLevelResponses?.length &&
    ![1, 2, 4, 5].includes(memberRole) &&
    memberRole !== Number(me.standing) &&
    Number(me.standing) !== PartnerStanding.promoter
  )
}

/**
 * Returns the first mistake in the commission rates that the user has entered; undefined if there is none. `caps` contains the highest rate
 * for each row.
 */
export function findCommissionRateProblem(rates: CommissionGradeRow[], caps: CommissionGradeRow[]) {
  if (!rates.length) return '请选择销售等级'
  for (const [index, { commissionAmount }] of rates.entries()) {
    const text = String(commissionAmount ?? '').trim()
    if (!/^\d+(\.\d+)?$/.test(text)) return '请输入正确的佣金比例'
    const cap = caps[index]?.commissionAmount
    if (cap !== undefined && Number(text) > Number(cap)) return `最大值为${cap}%`
  }
}
