import { computed, ref, type Ref } from 'vue'
import type { Id } from '@/utils/text/id'
import type { Author, PracticeQuestion } from './usePracticeSet'

/** What of a set is on show: a material, or a question with one of its answers. */
export function useShown(questions: Ref<PracticeQuestion[]>, isRunning: (qid?: Id) => boolean, today: boolean) {
  const pane = ref<'materials' | 'questions'>(today ? 'questions' : 'materials')
  const materialAt = ref(0)
  const questionAt = ref(0)
  const author = ref<Author>(today ? 'platform' : 'own')
  const question = computed(() => questions.value[questionAt.value])
  const answer = computed(() => question.value?.[author.value])

  function choose(index: number) {
    questionAt.value = index
    const isAwaited = isRunning(question.value?.qid) && !question.value?.platform.content
    author.value = isAwaited ? 'platform' : 'own'
  }
  /** A set that has been loaded begins with its first texts, or where the platform is writing. */
  function begin() {
    materialAt.value = questionAt.value = 0
    const awaited = questions.value.findIndex(({ qid }) => isRunning(qid))
    if (awaited < 0) return
    pane.value = 'questions'
    choose(awaited)
  }
  function showOrder() {
    pane.value = 'questions'
    if (isRunning(question.value?.qid)) author.value = 'platform'
  }
  return { pane, materialAt, questionAt, author, question, answer, choose, begin, showOrder }
}
export type Shown = ReturnType<typeof useShown>
