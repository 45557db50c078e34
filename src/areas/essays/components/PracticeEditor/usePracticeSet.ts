import { ref } from 'vue'
import type { PracticeMaterial, PracticeQuestionSet, SetQuestion } from '@/api/essays/essay'
import { useRecord } from '@/services/pages/useRecord'
import type { ApiResponse } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import { ownAnswer, type EssayAnswer, type OwnAnswer, type Place } from './ownAnswers'

/** Who writes an answer: the user himself, or the platform. */
export type Author = 'own' | 'platform'
export interface PracticeQuestion {
  qid: Id
  /** Markup. */
  content: string
  /** The user has added it. */
  self: boolean
  /** The places of its materials, from 1. */
  materialNos: number[]
  /** An answer has been saved. */
  isAnswered: boolean
  own: OwnAnswer
  platform: EssayAnswer
  /** The last order has brought no answer. */
  hasFailed: boolean
  /** Nobody knows whether the last order was accepted. */
  isUnsure: boolean
}

export type LoadSet = () => Promise<ApiResponse<PracticeQuestionSet | null>>

/** A set of questions with its materials. */
export function usePracticeSet(load: LoadSet, place: Place) {
  const loaded = useRecord(async () => {
    const answer = await load()
    return { ...answer, data: answer.data ?? { question: '', material: [], questions: [] } }
  })
  const id = ref<Id>('')
  const title = ref('')
  const materials = ref<PracticeMaterial[]>([])
  const questions = ref<PracticeQuestion[]>([])

  const questionOf = ({ id, question, self, materialNos, answer }: SetQuestion): PracticeQuestion => ({
    qid: id,
    content: question ?? '',
    self: !!self,
    materialNos: materialNos ?? [],
    isAnswered: !!answer,
    own: ownAnswer(place, id),
    platform: { aid: '', content: '', share: false },
    hasFailed: false,
    isUnsure: false,
  })

  return {
    state: loaded.state,
    failure: loaded.failure,
    id,
    title,
    materials,
    questions,
    find: (qid: Id) => questions.value.find(question => sameId(question.qid, qid)),
    /** Gives true once the set is there. */
    async reload() {
      const answer = await loaded.reload()
      if (answer?.code !== 200) return false
      id.value = answer.data.id ?? id.value
      title.value = answer.data.question ?? ''
      materials.value = answer.data.material ?? []
      questions.value = (answer.data.questions ?? []).map(questionOf)
      return true
    },
    append: (question: SetQuestion) => questions.value.push(questionOf(question)),
    /** The user has logged in: what he has written as a visitor is his. */
    adoptAnswers() {
      for (const question of questions.value) question.own = ownAnswer(place, question.qid)
    },
    clear() {
      loaded.record.value = undefined
      questions.value = []
    },
  }
}
export type PracticeSet = ReturnType<typeof usePracticeSet>
