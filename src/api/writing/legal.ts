import { platform } from '@/api/services'
import type { Id } from '@/utils/text/id'

export interface CaseCause {
  /** 1 is described in the user's own words. */
  id: Id
  caseCauseName: string
  icon: string
}
export interface CaseClaim {
  id: Id
  claims: string
}
/** The `spellType` of a question whose options stand for whole sentences. */
export const SENTENCES = 2
export interface CaseQuestion {
  question: string
  /** 单选, 多选 or 输入框. */
  formFillType: string
  /** The options. */
  answer?: string[] | null
  /** What stands before the answer. With `SENTENCES` a whole sentence for each option, also as JSON text. */
  spell?: string | Record<string, string> | null
  spellType?: number | string | null
}
export interface RelatedCase {
  footNotes: string
  publishTime: string
  origin: string
  /** Its key in the library. */
  textMd5: string
}
/** The `tag` of a section that lists cases. */
export const CASES = 5
export interface EstimateSection {
  title: string
  /** With `CASES` the `content` is JSON text. */
  tag: number | string
  content: string
}
export interface RecommendedLawyer {
  userId: number
  headImg: string
  userName: string
  /** Markup. */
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
/** `claimsIds` joined by ",". */
export const questionList = platform.postQuery<{ claimsIds: string }, CaseQuestion[]>('ai/cause/questionList')
export const estimate = platform.post<{ content: string }, CaseEstimate>('ai/cause/estimate')
