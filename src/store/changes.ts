import type { LibraryDocument } from '@/api/library/reader'
import type { FeedWork } from '@/services/works/feedWork'
import type { WorkKind } from '@/services/works/useWorkActions'
import type { Id } from '@/utils/text/id'
import { useStore } from './'

/** Records that lists patch in place: who they are, and what has changed. */
interface Changed {
  work: { kind: WorkKind; id: Id } & Partial<Omit<FeedWork, 'id'>>
  /** Whether the user follows somebody now. */
  author: { kind: WorkKind; id: Id; isAttention: boolean }
  /** Whether the user has collected a service now. */
  service: { productId: Id; collectStatus: boolean }
  document: Partial<LibraryDocument> & Pick<LibraryDocument, 'textMd5'>
  /** Whether the user subscribes to an application now. */
  app: { id: Id; subscribed: boolean }
}
/** Who shows these loads them again: orders with their reviews and invoices, a shop's members, its departments, the user's corpus. */
type Outdated = 'commentUpdata' | 'memberUpdata' | 'departments' | 'corpus'

/** What `updateText` tells the pages below: the subject, for a single record with what has changed. */
export type Change = Outdated | { [Subject in keyof Changed]: Record<Subject, Changed[Subject]> }[keyof Changed]

/** Hears what other pages tell about a subject by `setUpdateText`, whoever resets the field. Ends with the component. */
export function onChanged<Subject extends keyof Changed>(subject: Subject, run: (news: Changed[Subject]) => void): void
export function onChanged(subject: Outdated, run: () => void): void
export function onChanged(subject: string, run: (news?: never) => void) {
  useStore().$onAction(({ name, args: [change], after }) => {
    if (name !== 'setUpdateText' || !change) return
    if (change === subject) after(() => run())
    else if (typeof change === 'object' && subject in change) after(() => run(change[subject as never]))
  })
}
