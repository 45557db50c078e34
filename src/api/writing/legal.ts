import { platform } from '@/api/services'
import type { Id } from '@/utils/text/id'

export interface CaseCause {
  /** The id of the kind of case. When the id is 1, the user describes the case in his own words. */
  id: Id
  caseCauseName: string
  icon: string
}
export interface CaseClaim {
  id: Id
  claims: string
}
/** The value of `spellType` when `spell` contains a whole sentence for each option of the question. */
export const SPELL_TYPE_WHOLE_SENTENCES = 2
export interface CaseQuestion {
  question: string
  /** How the user answers the question: 单选 (one option), 多选 (several options) or 输入框 (a text). */
  formFillType: string
  /** The options that the user can choose from. */
  answer?: string[] | null
  /**
   * The words that the app writes before the user's answer in the description of the case. If `spellType` is `SPELL_TYPE_WHOLE_SENTENCES`, this
   * field contains a whole sentence for each option instead, sometimes as JSON text.
   */
  spell?: string | Record<string, string> | null
  spellType?: number | string | null
}
export interface RelatedCase {
  footNotes: string
  publishTime: string
  origin: string
  /** The id of the court case's text in the library. */
  textMd5: string
}
/** The value of `tag` for a section that lists court cases. */
export const COURT_CASES_TAG = 5
export interface EstimateSection {
  title: string
  /** The kind of the section. With `COURT_CASES_TAG`, `content` is a list of court cases as JSON text. */
  tag: number | string
  content: string
}
export interface RecommendedLawyer {
  userId: number
  headImg: string
  userName: string
  /** A line about the lawyer's career, as HTML. His name is in `userName`. */
  name: string
  price?: string | number
  praiseNum?: number
  fansNum?: number
  servicesNum?: string | number
  star?: number
  resume?: string
}
export interface CaseEstimate {
  result: EstimateSection[] | null
  lawyer: RecommendedLawyer[] | null
  cases?: RelatedCase[] | null
}

export const causeList = platform.post<void, CaseCause[]>('ai/cause/causeList')
export const claimsList = platform.postQuery<{ causeId: Id }, CaseClaim[]>('ai/cause/claimsList')
/** Returns the questions about a case. `claimsIds` are joined by ",". */
export const questionList = platform.postQuery<{ claimsIds: string }, CaseQuestion[]>('ai/cause/questionList')
export const estimate = platform.post<{ content: string }, CaseEstimate>('ai/cause/estimate')
