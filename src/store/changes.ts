import type { StoreGeneric } from 'pinia'
import type { StudyContentItem, EceMaterial } from '@/api/essays/study'
import type { LibraryDocument } from '@/api/library/reader'
import type { WorkChanges, WorkIds } from '@/services/works/userChanges'
import type { Id } from '@/utils/text/id'
import { useStore } from './'

/**
 * The changes that pages report with `setUpdateText`. Each contains the id of a record and its changed fields, for lists that update it in
 * place.
 */
export interface ChangeEvents {
  /** The user has changed his like or collection of a work. The rows of works change by themselves, see `showUserChanges`. */
  work: WorkIds & WorkChanges
  /** The user has followed an author, or no longer follows him. */
  author: { id: Id; isAttention: boolean }
  /** The user has added a service to his collection (收藏), or has removed it. */
  service: { productId: Id; collectStatus: boolean }
  document: Partial<LibraryDocument> & Pick<LibraryDocument, 'textMd5'>
  /** The user has subscribed to an application, or has cancelled the subscription. */
  app: { id: Id; subscribed: boolean }
  /** A model sentence for essays (金句) has changed. */
  material: Partial<EceMaterial> & Pick<EceMaterial, 'contentMd5'>
  /** An entry in the list of study contents has changed, such as the number of its comments. */
  content: Partial<StudyContentItem> & Pick<StudyContentItem, 'id'>
}
export type ReportedChange = {
  [Subject in keyof ChangeEvents]: Record<Subject, ChangeEvents[Subject]>
}[keyof ChangeEvents]

/** Calls `run` each time a page reports a change of this subject. The calls stop when the component is closed. */
export function onChanged<Subject extends keyof ChangeEvents>(
  subject: Subject,
  run: (change: ChangeEvents[Subject]) => void,
) {
  ;(useStore() as StoreGeneric).$onAction(({ name, args: [value], after }) => {
    const change = name === 'setUpdateText' && value?.[subject]
    if (change) after(() => run(change))
  })
}
