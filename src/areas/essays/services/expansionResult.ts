import type { CheckedSentence } from '@/utils/text/proofreading'
import type { AnnotatedDocument } from './markedText'

/** An essay that the platform has proofread and expanded, for the page that shows the result. */
export interface HighScoreJobResult {
  original: string
  checkText: string
  checkList: CheckedSentence[]
  shenList: AnnotatedDocument
  recordId: string | number
  expandId: string | number
}
