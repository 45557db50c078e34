import type { CommissionKindQuery } from '@/areas/partners/queries'
import { commissionKinds } from './commissionKinds'
import { parseJson } from '@/utils/text/text'

export interface CommissionKindSummary {
  title: string
  /** The code of the kind of commission, from 1 to 4. */
  type: number
  icon: string
}

export const findCommissionKind = (code?: number) => commissionKinds.find(kind => kind.code === Number(code))
/** Returns a kind of commission as text for a page's address. `title` is the name that the page shows. */
export const encodeCommissionKind = ({ code, icon }: (typeof commissionKinds)[number], title: string) =>
  JSON.stringify({ title, type: code, icon } satisfies CommissionKindSummary)
export const decodeCommissionKind = ({ commissionType }: Partial<CommissionKindQuery>) =>
  parseJson<CommissionKindSummary>(commissionType, { title: '', type: 0, icon: '' })
