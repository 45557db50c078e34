import type { CheckedSentence } from '@/utils/text/proofreading'
import type { MarkedDocument } from './markedText'

/** An essay that the platform has proofread and expanded, for the page that shows the result. */
export interface HighScoreJobResult {
  original: string
  checkText: string
  checkList: CheckedSentence[]
  shenList: MarkedDocument
  recordId: string | number
  expandId: string | number
}
