import { reportFault } from '@/utils/calls/reportFault'
import { getUserStorageKey } from '@/utils/calls/token'
import { parseJson } from '@/utils/text/text'

/**
 * The AI's answer to a question that the user has photographed, or a text that it has written about his photos. The platform doesn't store
 * these texts, so the phone keeps them: the user has paid for them.
 */
export interface KeptAnswer {
  /** The time when the answer arrived, in ms. */
  time: number
  /** The kind of question, such as "语文作文题". */
  kind: string
  /** The text of the answer as HTML. */
  text: string
}
const LIMIT = 50

export const readKeptAnswers = (userId?: string | number) =>
  parseJson<KeptAnswer[]>(uni.getStorageSync(getUserStorageKey('photoAnswers', userId)), [])

export function keepAnswer(userId: string | number | undefined, kind: string, text: string) {
  const answers = [{ time: Date.now(), kind, text }, ...readKeptAnswers(userId)].slice(0, LIMIT)
  try {
    // eslint-disable-next-line no-restricted-properties -- when the storage is full, `writeStorage` would delete the earlier answers
    uni.setStorageSync(getUserStorageKey('photoAnswers', userId), JSON.stringify(answers))
  } catch (error) {
    reportFault(error)
    console.warn('answer not kept', error) // the phone's storage is full, but the page still shows the answer
  }
}
