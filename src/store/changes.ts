import { onShow } from '@dcloudio/uni-app'
import type { StoreGeneric } from 'pinia'
import type { BusinessCard } from '@/api/card'
import type { ContentItem, EceMaterial } from '@/api/essays/study'
import type { LibraryDocument } from '@/api/library/reader'
import type { FeedWork } from '@/services/works/feedWork'
import type { WorkKind } from '@/services/works/useWorkActions'
import type { Id } from '@/utils/text/id'
import { useStore } from './'
import { useCardStore } from './card'

/** Told by `setUpdateText`: `true` where lists load again, else whose record it is and what has changed, for lists that patch it in place. */
interface Told {
  /** A notice has come, which may speak of whatever the platform or somebody else decides or does; or a call has been charged. */
  notice: true
  /** Orders, with their reviews and invoices. */
  commentUpdata: true
  /** A shop's members. */
  memberUpdata: true
  departments: true
  /** The sets of questions that users have uploaded. */
  questionSets: true
  /** What the user's texts are written from. */
  corpus: true
  work: { kind: WorkKind; id: Id } & Partial<Omit<FeedWork, 'id'>>
  /** Whether the user follows somebody now. */
  author: { kind: WorkKind; id: Id; isAttention: boolean }
  /** Whether the user has collected a service now. */
  service: { productId: Id; collectStatus: boolean }
  document: Partial<LibraryDocument> & Pick<LibraryDocument, 'textMd5'>
  /** Whether the user subscribes to an application now. */
  app: { id: Id; subscribed: boolean }
  /** The user has answered a question of this practice set, or shared the set. */
  practice: { id: Id; shared?: true }
  /** A golden sentence. */
  material: Partial<EceMaterial> & Pick<EceMaterial, 'contentMd5'>
  /** A piece of the contents feed. */
  content: Partial<ContentItem> & Pick<ContentItem, 'id'>
  /** Its owner has changed something of a business card, and may be back at it already. */
  card: Partial<BusinessCard> & Pick<BusinessCard, 'id'>
  /** The address of the picture that was cut for the card in the editor. */
  cardAvatarUploaded: string
}
export type Change = {
  [Subject in keyof Told]: Told[Subject] extends true ? Subject : Record<Subject, Told[Subject]>
}[keyof Told]

type CardStore = ReturnType<typeof useCardStore>
/** All that a page can hear of. What follows here is told by a setter of its own, `set` and the name. */
export interface Changes extends Told {
  /** Points were exchanged for essays. */
  isExchange: 1
  /** Tasks have changed, or a work was saved or published. */
  upDataTask: true | 'draft' | 'publish'
  /** The orders of a shop. */
  upStoreOrder: true
  // what one has chosen for a business card on a page above; a sign-out empties the store without telling it
  selectBackground: CardStore['selectedBackground']
  selectLabelList: CardStore['selectedLabelList']
  shareTemplate: CardStore['shareTemplate']
  themeStyleSetting: CardStore['themeStyleSetting']
}

/** Hears what other pages tell about a subject, each time, whoever resets the field. Ends with the component. */
export function onChanged<Subject extends keyof Changes>(subject: Subject, run: (news: Changes[Subject]) => void) {
  const setter = `set${subject.charAt(0).toUpperCase()}${subject.slice(1)}`
  for (const store of [useStore(), useCardStore()] as StoreGeneric[])
    store.$onAction(({ name, args: [told], after }) => {
      const news = name === setter ? told : name === 'setUpdateText' && (told === subject || told?.[subject])
      if (news) after(() => run(news))
    })
}

/** Loads what is new at every visit to the page, and with each notice. */
export function onVisit(load: () => unknown) {
  onShow(() => void load())
  onChanged('notice', load)
}
