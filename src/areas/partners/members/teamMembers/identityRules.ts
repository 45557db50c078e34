import { PartnerStanding } from '@/api/account/user'
import type { CommissionGradeRow, StatusLevelInfo, TeamMemberEntry } from '@/api/partners/members'

/** Whether the user may set the identity of this member, who is neither a partner nor of his own standing. */
export function judgmentShow({ standing }: Pick<TeamMemberEntry, 'standing'>, me?: StatusLevelInfo) {
  const theirs = Number(standing) || 0
  return (
    !!me?.statusLevelResponses?.length &&
    ![1, 2, 4, 5].includes(theirs) &&
    theirs !== Number(me.standing) &&
    Number(me.standing) !== PartnerStanding.promoter
  )
}

/** What is wrong with rates that were set by hand. A row's cap stands in the same place. */
export function rateProblem(rates: CommissionGradeRow[], caps: CommissionGradeRow[]) {
  if (!rates.length) return '请选择销售等级'
  for (const [place, { commissionAmount }] of rates.entries()) {
    const text = String(commissionAmount ?? '').trim()
    if (!/^\d+(\.\d+)?$/.test(text)) return '请输入正确的佣金比例'
    const cap = caps[place]?.commissionAmount
    if (cap !== undefined && Number(text) > Number(cap)) return `最大值为${cap}%`
  }
}
