import { isAnswerLost, type ApiResponse } from './request'

/**
 * What the requests show and change on the platform. A request names its subjects where it is declared in `api`. When it has changed one,
 * all pages that show this subject load again by themselves, see `reloadAfterChanges`.
 */
export type Subject =
  /** The points with which the user pays for AI tools, and the records of how he has received and spent them. */
  | 'points'
  /** How many more essays and documents the AI will write for the user. */
  | 'aiUses'
  /** The orders that the user has placed as a buyer, their payments, reviews, refunds and invoices. */
  | 'purchases'
  /** The user's shop: whether it is open, its edition and its settings. */
  | 'shop'
  /** The orders that buyers have placed in the user's shop. */
  | 'shopOrders'
  /** The tasks of the user's team, with their states and points. */
  | 'tasks'
  /** The members of the user's shop, and how many more it can have. */
  | 'members'
  /** The departments of the user's shop with their leaders and members, and the job titles in the shop. */
  | 'departments'
  /** The texts that the user has stored as material for the AI. */
  | 'corpus'
  /** The sets of essay questions, with the user's answers, and what he has shared of both. */
  | 'questionSets'
  /** The works, services and documents in the user's collection (收藏), with the number of their comments. */
  | 'collection'
  /** The user's addresses for receiving and for sending parcels. */
  | 'addresses'
  /** The applications and data packages to which the user subscribes. */
  | 'subscriptions'
  /** The authors whom the user follows. */
  | 'follows'
  /** The works that users have published, and the user's drafts of works. */
  | 'works'
  /** The user's balance, commissions, red packets and withdrawals, the money of his shop, and the accounts to which he withdraws money. */
  | 'money'
  /** The cards that pay for consultations, with what is left on them: those of the user, and those of his customers. */
  | 'consultCards'
  /** The user's paid calls and recordings, with their transcripts. */
  | 'calls'
  /** The products, the positions and the consultations that the user offers, also products of other shops that he sells or recommends for a commission. */
  | 'products'
  /** The user's role in the partner programme, his team, his cities, and his applications to join or leave a city. */
  | 'partnership'
  /** Whether the platform has verified the user's name and his company. */
  | 'certification'
  /** The business cards of users, those that the user has stored, and the requests to exchange cards. */
  | 'cards'
  /** The user's documents and presentations, and all texts that the AI writes, corrects, converts or recognises for him. */
  | 'documents'
  /** The faults and suggestions that the user has reported. */
  | 'feedback'
  /** The user's assistant, which answers for him: its settings, its calendar and its files. */
  | 'assistant'
  /** The files that the user has uploaded to convert them or to make short videos. */
  | 'toolFiles'
  /** The user's collections of files from other users (文件收集). */
  | 'fileCollections'
  /** The user's own rules for proofreading. */
  | 'proofreadRules'
  /** The works that the AI studio makes for the user, and the themes that he uses most. */
  | 'creations'
  /** The works, services and documents that the user has viewed, and the documents that he has downloaded. */
  | 'history'
  /** The comments on documents, articles and applications. The comments on works show the user's new ones without loading again. */
  | 'comments'
  /** The platform's notices to the members of a shop. */
  | 'shopNotices'
  /** The folders and files that the members of a shop share. */
  | 'shopFiles'
  /** The 3D showrooms in the user's shop, and those that he can add to it. */
  | 'showrooms'
export interface Subjects {
  /** The subjects of the data in the answer. */
  shows?: Subject | Subject[]
  /** The subjects that the request changes on the platform. */
  changes?: Subject | Subject[]
}

/** How many reports of changes there have been since the app was opened. Data that was loaded after a report contains the change. */
let reportCount = 0
export const latestReport = () => reportCount
/** For each subject, the number of the last report that it has changed, and of the last one that it may have changed. */
const certain = new Map<Subject, number>()
const possible = new Map<Subject, number>()
/** The functions that run after each report, and with `true` when the user asks to load something again. */
export const reportListeners = new Set<(isAsked?: boolean) => void>()

function report(reports: typeof certain, subjects: Iterable<Subject>) {
  reportCount++
  for (const subject of subjects) reports.set(subject, reportCount)
  reportListeners.forEach(run => run())
}
const isNewer = (reports: typeof certain) => (subjects: Iterable<Subject>, than: number) =>
  [...subjects].some(subject => (reports.get(subject) ?? 0) > than)
/** Whether one of the subjects has changed after the report with this number. */
export const hasChangedSince = isNewer(certain)
/** Whether the app doesn't know if one of the subjects has changed after the report with this number. */
export const mayHaveChangedSince = isNewer(possible)

/** Reports a change that no request has made, such as a payment in WeChat. */
export const reportChange = (...subjects: Subject[]) => report(certain, subjects)

/** The subjects that the platform and other people change, too. */
export const changedByOthers = new Set<Subject>([
  'purchases',
  'shop',
  'shopOrders',
  'tasks',
  'members',
  'departments',
  'money',
  'consultCards',
  'calls',
  'products',
  'partnership',
  'certification',
  'cards',
  'documents',
  'shopNotices',
])
/**
 * Reports that the user has received a notice. It can be about anything that the platform or other people have decided or done, so pages
 * with such data load again.
 */
export const reportNotice = () => report(possible, changedByOthers)

let shownSubjects: Set<Subject> | undefined
/**
 * Calls `send` and adds the subjects that its requests show to `shown`. Requests that `send` only sends after an `await` are missing here;
 * the answer that `send` returns contains their subjects.
 */
export function collectSubjects<Result>(shown: Set<Subject>, send: () => Result) {
  const outer = shownSubjects
  shownSubjects = shown
  try {
    return send()
  } finally {
    shownSubjects = outer
  }
}

/** Loads data that must stay as it was loaded, such as that of a form: it doesn't load again after a change. */
export const ignoreChanges = async <Answer extends object>(send: () => Promise<Answer>): Promise<Answer> => ({
  ...(await collectSubjects(new Set(), send)),
  shows: undefined,
})

/**
 * Called with each request. After a lost answer, the app doesn't know whether the platform has made the change. After a refusal, the reason
 * is often that the page shows an old state. In both cases pages load again, but keep what they show when this fails.
 */
export function noteSubjects({ shows = [], changes = [] }: Subjects, answer: Promise<ApiResponse>) {
  const shown = [shows].flat()
  for (const subject of shown) shownSubjects?.add(subject)
  const changed = [changes].flat()
  answer.then(
    record => {
      if (shown.length) Object.assign(record, { shows: shown })
      if (changed.length) report(record.code === 200 ? certain : possible, changed)
    },
    failure => isAnswerLost(failure) && changed.length && report(possible, changed),
  )
}
