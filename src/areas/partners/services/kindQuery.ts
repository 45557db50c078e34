import { commissionKinds } from './commissionKinds'
import { parseJson } from '@/utils/text/text'

type Id = string | number
/** A kind of commission, as the pages about it are told: the JSON text of `Kind`. Without a user: the reader's own. */
export interface KindQuery {
  commissionType: string
  userId?: Id
}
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
