import type { KindQuery } from '@/areas/partners/queries'
import { commissionKinds } from './commissionKinds'
import { parseJson } from '@/utils/text/text'

export interface Kind {
  title: string
  /** Its code. */
  type: number
  icon: string
}

export const kindOf = (code?: number) => commissionKinds.find(kind => kind.code === Number(code))
/** `title`: how the page is to call it. */
export const kindText = ({ code, icon }: (typeof commissionKinds)[number], title: string) =>
  JSON.stringify({ title, type: code, icon } satisfies Kind)
export const readKind = ({ commissionType }: Partial<KindQuery>) =>
  parseJson<Kind>(commissionType, { title: '', type: 0, icon: '' })
