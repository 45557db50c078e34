import type { StoreGeneric } from 'pinia'
import type { StudyContentItem, EceMaterial } from '@/api/essays/study'
import type { LibraryDocument } from '@/api/library/reader'
import type { WorkChanges, WorkIds } from '@/services/works/userChanges'
import type { Id } from '@/utils/text/id'
import { useStore } from './'
import { useCardStore } from './card'

/**
 * The changes that pages report with `setUpdateText`. `true` means that lists load again. An object contains the id of a record and its
 * changed fields, for lists that update it in place.
 */
interface ReportedChanges {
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
  /** The owner has cropped a picture for his business card. The value is the address of the uploaded picture. */
  cardAvatarUploaded: string
}
export type ReportedChange = {
  [Subject in keyof ReportedChanges]: ReportedChanges[Subject] extends true
    ? Subject
    : Record<Subject, ReportedChanges[Subject]>
}[keyof ReportedChanges]

type CardStore = ReturnType<typeof useCardStore>
/**
 * All changes that a page can watch with `onChanged`. Each field below has a setter in a store, such as `setIsExchange`, which reports the
 * change.
 */
export interface ChangeEvents extends ReportedChanges {
  // The user's choices for his business card, such as its background. A sign-out clears these fields without reporting it.
  selectBackground: CardStore['selectedBackground']
  selectLabelList: CardStore['selectedLabelList']
  shareTemplate: CardStore['shareTemplate']
  themeStyleSetting: CardStore['themeStyleSetting']
}

/**
 * Calls `run` each time a page reports a change of this subject, also if the value is the same as before. The calls stop when the component
 * is closed.
 */
export function onChanged<Subject extends keyof ChangeEvents>(
  subject: Subject,
  run: (change: ChangeEvents[Subject]) => void,
) {
  const setter = `set${subject.charAt(0).toUpperCase()}${subject.slice(1)}`
  for (const store of [useStore(), useCardStore()] as StoreGeneric[])
    store.$onAction(({ name, args: [value], after }) => {
      const change = name === setter ? value : name === 'setUpdateText' && (value === subject || value?.[subject])
      if (change) after(() => run(change))
    })
}
