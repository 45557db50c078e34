import { computed, ref, type Ref } from 'vue'
import type { Id } from '@/utils/text/id'
import type { AnswerAuthor, PracticeQuestion } from './usePracticeSet'

/**
 * The part of a question set that is on the screen: the materials or the questions, the index of the shown one, and the author of the shown
 * answer. `today` is true for the question set of the day.
 */
export function useShownQuestion(questions: Ref<PracticeQuestion[]>, isRunning: (qid?: Id) => boolean, today: boolean) {
  const pane = ref<'materials' | 'questions'>(today ? 'questions' : 'materials')
  const materialIndex = ref(0)
  const questionIndex = ref(0)
  const author = ref<AnswerAuthor>(today ? 'platform' : 'own')
  const question = computed(() => questions.value[questionIndex.value])
  const answer = computed(() => question.value?.[author.value])

  /**
   * Shows the question at this index, with the user's own answer. While the AI is still answering the question, the AI's answer is shown
   * instead.
   */
  function choose(index: number) {
    questionIndex.value = index
    const isAwaited = isRunning(question.value?.qid) && !question.value?.platform.content
    author.value = isAwaited ? 'platform' : 'own'
  }
  /**
   * To be called when a question set has loaded. Shows the first material and the first question of the set, or the question that the AI is
   * answering.
   */
  function begin() {
    materialIndex.value = questionIndex.value = 0
    const awaited = questions.value.findIndex(({ qid }) => isRunning(qid))
    if (awaited < 0) return
    pane.value = 'questions'
    choose(awaited)
  }
  /**
   * To be called after the user has ordered AI answers. Shows the questions. If an answer to the shown question was ordered, its progress
   * is shown, too.
   */
  function showOrder() {
    pane.value = 'questions'
    if (isRunning(question.value?.qid)) author.value = 'platform'
  }
  return { pane, materialIndex, questionIndex, author, question, answer, choose, begin, showOrder }
}
export type ShownQuestion = ReturnType<typeof useShownQuestion>
