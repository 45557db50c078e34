import { reactive, watch } from 'vue'
import { getUserStorageKey } from '@/utils/calls/token'
import { sameId, type Id } from '@/utils/text/id'
import { parseJson } from '@/utils/text/text'
import { writeStorage, readStorage } from '@/platform/phoneStorage'

export interface EssayAnswer {
  /** The id under which the platform has saved the answer; '' until then. */
  aid: Id
  /** An AI answer is an `AnnotatedDocument` as JSON text, the user's own one is plain text. */
  content: string
  share: boolean
}
export interface OwnAnswer extends EssayAnswer {
  /** The text of the answer that the platform has stored. */
  saved: string
}
/** The same question can be in the set of the day and in another set: its two answers are stored separately. */
export type QuestionSetKind = 'today' | 'set'

/**
 * The answers that the user writes himself, by the storage key of their drafts. They stay in memory when their page closes; texts that
 * aren't saved yet are also kept on the phone.
 */
const openAnswers = new Map<string, OwnAnswer>()
function loadAnswer(key: string) {
  const existing = openAnswers.get(key)
  if (existing) return existing
  const draft = parseJson<Partial<EssayAnswer>>(readStorage(key), {})
  const answer = reactive<OwnAnswer>({ aid: '', content: '', ...draft, share: false, saved: '' })
  openAnswers.set(key, answer)
  watch(answer, ({ aid, content, saved }) => {
    if (content && content !== saved) writeStorage(key, JSON.stringify({ aid, content }))
    else writeStorage(key)
  })
  return answer
}

/** Returns the user's own answer to a question. All components get the same reactive object. */
export function getOwnAnswer(setKind: QuestionSetKind, qid: Id) {
  const keyOf = (writer?: '') => getUserStorageKey(`essay/${setKind}/${qid}`, writer)
  const answer = loadAnswer(keyOf())
  const visitorAnswer = loadAnswer(keyOf(''))
  if (answer === visitorAnswer || !visitorAnswer.content) return answer
  // what the user wrote before he signed in is added to his answer
  answer.content = [answer.content, visitorAnswer.content].filter(Boolean).join('\n')
  visitorAnswer.content = ''
  return answer
}

/**
 * Updates the user's answer with the version that the platform has stored. If the user has begun another text meanwhile, that text stays
 * and will be saved as a new answer.
 */
export function applyStoredAnswer(answer: OwnAnswer, { aid, content, share }: EssayAnswer) {
  const isUntouched = !answer.content || answer.content === answer.saved
  if (!isUntouched && !sameId(answer.aid, aid) && answer.content !== content) return
  Object.assign(answer, { aid, share, saved: content }, isUntouched && { content })
}
