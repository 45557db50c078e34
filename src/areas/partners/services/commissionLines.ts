import type { CommissionEntry, WalletEntry } from '@/api/partners/commissions'
import { sameId } from '@/utils/text/id'
import { money } from '@/utils/text/text'
import { standings } from './rights'

/**
 * Where a commission is shown: in the user's own ledger or the team's, as a sale, in the wallet while it is there,
 * as a withdrawal, or among the entries that a withdrawal pays.
 */
export type CommissionPlace = 'own' | 'team' | 'sale' | 'wallet' | 'withdrawal' | 'paid'
/** `tag` says more of the value. */
export interface CommissionFact {
  label: string
  value: string
  tag?: { text: string; gold?: boolean }
}

const isThere = (value: unknown) => value !== undefined && value !== null && value !== ''

function member(label: string, number?: string, mobile?: string, standing?: string): CommissionFact[] {
  const name = standings[Number(standing) as keyof typeof standings]?.name
  return [
    ...(number ? [{ label, value: number, ...(name && { tag: { text: name } }) }] : []),
    ...(mobile ? [{ label: '手机号：', value: mobile }] : []),
  ]
}

/** What a commission says in its place: a line each for the buyer, for who gets it and for who stands above them. */
export function commissionLines(entry: CommissionEntry & Partial<WalletEntry>, place: CommissionPlace) {
  const { receiptorId, parentId, teamId } = entry
  const isLedger = place === 'own' || place === 'team'
  const lines: CommissionFact[][] = []
  if (place !== 'sale' && place !== 'withdrawal')
    lines.push([
      { label: '售价：', value: `${money(entry.actualAmount)}元` },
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
      if (entry.parentNumber) lines.push(member('推荐人编码：', entry.parentNumber, entry.parentMobile, entry.standing))
    } else if (isThere(receiptorId))
      lines.push([
        ...(entry.incomeRelation && place !== 'wallet' ? [{ label: '', value: entry.incomeRelation }] : []),
        ...member(
          place === 'sale' ? '推荐人编码：' : '收益人编码：',
          entry.receiptorNumber,
          entry.receiptorMobile,
          place === 'team' ? entry.receiptorStanding : undefined,
        ),
      ])
    if (isLedger && isThere(teamId) && !sameId(teamId, receiptorId) && !sameId(teamId, parentId))
      lines.push(member('团队上级编码：', entry.teamNumber, entry.teamMobile))
    if ((place === 'wallet' || place === 'paid') && isThere(parentId) && !sameId(parentId, receiptorId))
      lines.push(member('团队上级编码：', entry.parentNumber, entry.parentMobile))
  }
  return lines.filter(line => line.length)
}

/** The amount with its sign. Sales show what was paid; the wallet shows no amount of 0. */
export function commissionAmount(entry: CommissionEntry, place: CommissionPlace) {
  const amount = place === 'sale' ? entry.actualAmount : entry.commission
  const inWallet = place === 'wallet' || place === 'withdrawal'
  if (inWallet ? !Number(amount) : place === 'sale' && !isThere(amount)) return ''
  return `${Number(amount ?? 0) < 0 ? '' : '+'}${money(amount)}元`
}

/** What a refund has done to a commission. */
export function refundNote({ refund, refundCommission, commission }: CommissionEntry, place: CommissionPlace) {
  if (place === 'own' || place === 'team') return refund ? `退单(${money(refundCommission)}元)` : ''
  return (place === 'wallet' || place === 'withdrawal') && Number(commission) < 0 ? '退单' : ''
}
