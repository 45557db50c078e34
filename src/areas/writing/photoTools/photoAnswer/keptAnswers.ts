import { draftKey } from '@/utils/calls/token'
import { parseJson } from '@/utils/text/text'

/** What a photo has brought. The platform keeps no answers, so that one that is paid for has to stay on the phone. */
export interface KeptAnswer {
  /** When it came, in ms. */
  time: number
  /** Such as "语文作文题". */
  kind: string
  /** Markup. */
  text: string
}
const LIMIT = 50

export const keptAnswers = (userId?: string | number) =>
  parseJson<KeptAnswer[]>(uni.getStorageSync(draftKey('photoAnswers', userId)), [])

export function keepAnswer(userId: string | number | undefined, kind: string, text: string) {
  const answers = [{ time: Date.now(), kind, text }, ...keptAnswers(userId)].slice(0, LIMIT)
  try {
    uni.setStorageSync(draftKey('photoAnswers', userId), JSON.stringify(answers))
  } catch (full) {
    console.warn('answer not kept', full) // it still shows
  }
}
