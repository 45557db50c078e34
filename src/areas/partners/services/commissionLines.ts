import type { CommissionEntry, WalletEntry } from '@/api/partners/commissions'
import { sameId } from '@/utils/text/id'
import { formatAmount } from '@/utils/text/money'
import { partnerRoles } from './rights'

/**
 * The list in which a commission is shown: the user's own commissions, those of his team, sales, the wallet, withdrawals, or the
 * commissions that one withdrawal contains.
 */
export type CommissionListKind = 'own' | 'team' | 'sale' | 'wallet' | 'withdrawal' | 'paid'
/** One fact on the card of a commission. The `tag` stands to the right of the value. */
export interface CommissionFact {
  label: string
  value: string
  tag?: { text: string; gold?: boolean }
}

const isSet = (value: unknown) => value !== undefined && value !== null && value !== ''

function memberFacts(label: string, number?: string, mobile?: string, standing?: string): CommissionFact[] {
  const name = partnerRoles[Number(standing) as keyof typeof partnerRoles]?.name
  return [
    ...(number ? [{ label, value: number, ...(name && { tag: { text: name } }) }] : []),
    ...(mobile ? [{ label: '手机号：', value: mobile }] : []),
  ]
}

/**
 * Returns the lines on the card of a commission. They are different in each list of commissions; `place` is the list that contains the
 * card.
 */
export function describeCommission(entry: CommissionEntry & Partial<WalletEntry>, place: CommissionListKind) {
  const { receiptorId, parentId, teamId } = entry
  const isLedger = place === 'own' || place === 'team'
  const lines: CommissionFact[][] = []
  if (place !== 'sale' && place !== 'withdrawal')
    lines.push([
      { label: '售价：', value: `${formatAmount(entry.actualAmount)}元` },
      { label: '佣金比例：', value: `${entry.rebateRatio ?? 0}%` },
    ])
  if (place !== 'withdrawal') {
    const { payNumber, vip, standingName } = entry
    lines.push([
      ...(payNumber
        ? [{ label: '下单人编码：', value: payNumber, ...(vip && { tag: { text: 'VIP', gold: true } }) }]
        : []),
      ...(standingName ? [{ label: '身份：', value: standingName }] : []),
    ])
    if (place === 'own') {
      if (entry.parentNumber)
        lines.push(memberFacts('推荐人编码：', entry.parentNumber, entry.parentMobile, entry.standing))
    } else if (isSet(receiptorId))
      lines.push([
        ...(entry.incomeRelation && place !== 'wallet' ? [{ label: '', value: entry.incomeRelation }] : []),
        ...memberFacts(
          place === 'sale' ? '推荐人编码：' : '收益人编码：',
          entry.receiptorNumber,
          entry.receiptorMobile,
          place === 'team' ? entry.receiptorStanding : undefined,
        ),
      ])
    if (isLedger && isSet(teamId) && !sameId(teamId, receiptorId) && !sameId(teamId, parentId))
      lines.push(memberFacts('团队上级编码：', entry.teamNumber, entry.teamMobile))
    if ((place === 'wallet' || place === 'paid') && isSet(parentId) && !sameId(parentId, receiptorId))
      lines.push(memberFacts('团队上级编码：', entry.parentNumber, entry.parentMobile))
  }
  return lines.filter(line => line.length)
}

/**
 * Returns the amount with its sign. For a sale it's the amount that the buyer has paid. The text is empty for an amount of 0 in the wallet,
 * and for a sale without an amount.
 */
export function formatCommissionAmount(entry: CommissionEntry, place: CommissionListKind) {
  const amount = place === 'sale' ? entry.actualAmount : entry.commission
  const inWallet = place === 'wallet' || place === 'withdrawal'
  if (inWallet ? !Number(amount) : place === 'sale' && !isSet(amount)) return ''
  return `${Number(amount ?? 0) < 0 ? '' : '+'}${formatAmount(amount)}元`
}

/** Returns a note about the refund of the order; an empty text when there was none. */
export function describeRefund({ refund, refundCommission, commission }: CommissionEntry, place: CommissionListKind) {
  if (place === 'own' || place === 'team') return refund ? `退单(${formatAmount(refundCommission)}元)` : ''
  return (place === 'wallet' || place === 'withdrawal') && Number(commission) < 0 ? '退单' : ''
}
