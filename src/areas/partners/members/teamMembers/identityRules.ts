import type { CommissionGradeRow, StatusLevelInfo, TeamMemberEntry } from '@/api/partnerMembers'

/** Whose identity the user may set: of people below his own standing that is no partner's. */
export function judgmentShow({ standing }: Pick<TeamMemberEntry, 'standing'>, me?: StatusLevelInfo) {
  const theirs = Number(standing) || 0
  const PROMOTER = 3
  return (
    !!me?.statusLevelResponses?.length &&
    ![1, 2, 4, 5].includes(theirs) &&
    theirs !== Number(me.standing) &&
    Number(me.standing) !== PROMOTER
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
