import { ref } from 'vue'
import type { PracticeMaterial, PracticeQuestionSet, QuestionInSet } from '@/api/essays/essay'
import { useRecord } from '@/services/pages/useRecord'
import type { ApiResponse } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import { getOwnAnswer, type EssayAnswer, type OwnAnswer, type QuestionSetKind } from './ownAnswers'

/** The author of an answer: the user himself, or the platform. */
export type AnswerAuthor = 'own' | 'platform'
export interface PracticeQuestion {
  qid: Id
  /** The text of the question as HTML. A question that the user has typed (`self`) is plain text with line breaks. */
  content: string
  /** Whether the user himself has added this question to the set. */
  self: boolean
  /** The numbers of the materials that belong to the question, counted from 1. */
  materialNos: number[]
  /** Whether the platform has stored an answer to this question. */
  isAnswered: boolean
  own: OwnAnswer
  platform: EssayAnswer
  /** Whether the last order of an AI answer to this question has failed. */
  hasFailed: boolean
  /**
   * Whether the user has requested an AI answer to this question, but the platform's reply was lost. Then the platform may or may not be
   * writing the answer.
   */
  isOrderUncertain: boolean
}

export type QuestionSetLoader = () => Promise<ApiResponse<PracticeQuestionSet | null>>

/** Loads a question set with its materials. */
export function usePracticeSet(load: QuestionSetLoader, setKind: QuestionSetKind) {
  const loaded = useRecord(async () => {
    const answer = await load()
    return { ...answer, data: answer.data ?? { question: '', material: [], questions: [] } }
  })
  const id = ref<Id>('')
  const title = ref('')
  const materials = ref<PracticeMaterial[]>([])
  const questions = ref<PracticeQuestion[]>([])

  const questionOf = ({ id, question, self, materialNos, answer }: QuestionInSet): PracticeQuestion => ({
    qid: id,
    content: question ?? '',
    self: !!self,
    materialNos: materialNos ?? [],
    isAnswered: !!answer,
    own: getOwnAnswer(setKind, id),
    platform: { aid: '', content: '', share: false },
    hasFailed: false,
    isOrderUncertain: false,
  })

  return {
    state: loaded.state,
    failure: loaded.failure,
    id,
    title,
    materials,
    questions,
    find: (qid: Id) => questions.value.find(question => sameId(question.qid, qid)),
    /** Loads the question set again. Returns whether that has succeeded. */
    async reload() {
      const answer = await loaded.reload()
      if (answer?.code !== 200) return false
      id.value = answer.data.id ?? id.value
      title.value = answer.data.question ?? ''
      materials.value = answer.data.material ?? []
      questions.value = (answer.data.questions ?? []).map(questionOf)
      return true
    },
    append: (question: QuestionInSet) => questions.value.push(questionOf(question)),
    /** Call it after a login: the answers that the user wrote before he signed in are added to his own ones. */
    adoptVisitorAnswers() {
      for (const question of questions.value) question.own = getOwnAnswer(setKind, question.qid)
    },
    clear() {
      loaded.record.value = undefined
      questions.value = []
    },
  }
}
export type PracticeSet = ReturnType<typeof usePracticeSet>
