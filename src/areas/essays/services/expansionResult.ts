import type { CheckedSentence } from '@/utils/text/proofreading'
import type { MarkedDocument } from './markedText'

/** The result of an expansion, for the page that shows it. */
export interface HighScoreJobResult {
  original: string
  checkText: string
  checkList: CheckedSentence[]
  shenList: MarkedDocument
  recordId: string | number
  expandId: string | number
}
