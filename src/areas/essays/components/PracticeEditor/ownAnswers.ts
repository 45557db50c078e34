import { reactive, watch } from 'vue'
import { draftKey } from '@/utils/calls/token'
import { sameId, type Id } from '@/utils/text/id'
import { parseJson } from '@/utils/text/text'

export interface EssayAnswer {
  /** Once it is saved. */
  aid: Id
  /** What the platform writes is a `MarkedDocument` as JSON text. */
  content: string
  share: boolean
}
export interface OwnAnswer extends EssayAnswer {
  /** The text as the platform has it. */
  saved: string
}
/** The set of the day and the others keep what is written for them apart. */
export type Place = 'today' | 'set'

/** The answers that the user writes himself, by the key of their drafts: they outlive the page, and what is not saved yet outlives the app. */
const written = new Map<string, OwnAnswer>()
function answerAt(key: string) {
  const known = written.get(key)
  if (known) return known
  const draft = parseJson<Partial<EssayAnswer>>(uni.getStorageSync(key), {})
  const answer = reactive<OwnAnswer>({ aid: '', content: '', ...draft, share: false, saved: '' })
  written.set(key, answer)
  watch(answer, ({ aid, content, saved }) => {
    if (content && content !== saved) uni.setStorageSync(key, JSON.stringify({ aid, content }))
    else uni.removeStorageSync(key)
  })
  return answer
}

export function ownAnswer(place: Place, qid: Id) {
  const keyOf = (writer?: '') => draftKey(`essay/${place}/${qid}`, writer)
  const answer = answerAt(keyOf())
  const visitors = answerAt(keyOf(''))
  if (answer === visitors || !visitors.content) return answer
  // what he wrote before he logged in
  answer.content = [answer.content, visitors.content].filter(Boolean).join('\n')
  visitors.content = ''
  return answer
}

/** Shows what the platform has, unless the user has written something else since: that becomes an answer of its own. */
export function takeSaved(answer: OwnAnswer, { aid, content, share }: EssayAnswer) {
  const isUntouched = !answer.content || answer.content === answer.saved
  if (!isUntouched && !sameId(answer.aid, aid) && answer.content !== content) return
  Object.assign(answer, { aid, share, saved: content }, isUntouched && { content })
}
