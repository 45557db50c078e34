import { ref } from 'vue'
import { keepDraft } from '@/services/pages/keepDraft'
import { accepted } from '@/utils/calls/request'
import { fieldProblem, useFormCheck } from '@/utils/pages/useFormCheck'
import { sendOnce } from '@/utils/state/sendOnce'
import { tellUser } from '@/utils/state/toast'
import { ExamType, getQuestionsMaterial } from '@/api/essays/essay'
import { type QuestionImport, type SelfQuestionRequest, saveTimu } from '@/api/essays/questions'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { type Id } from '@/utils/text/id'

export interface QuestionSetText {
  id: Id
  content: string
}
export interface QuestionUploadTarget {
  /** The kind of exam: one of `ExamType`. */
  typeId: Id
  areaCode: Id
  city?: string
}

const emptyEntry = (): QuestionSetText => ({ id: '', content: '' })
const fromParagraphs = (text: string): QuestionSetText => ({
  id: '',
  content: text.replace(/<p>/g, '').replace(/<\/p>/g, '\n'),
})
const toMarkup = ({ content }: QuestionSetText) => content.replace(/\r?\n/g, '<br>')

/** The form for a question set of the user's own, which he types or imports from a document. */
export function useQuestionSetForm() {
  const target = ref<QuestionUploadTarget>()
  const title = ref('')
  const lists = { material: ref([emptyEntry()]), question: ref([emptyEntry()]) }
  const share = ref(false)
  /** The id of the question set; '' until it is saved. */
  const id = ref<Id>('')

  /** Adds the texts of an imported document to the form. */
  function addImport({ question, materialList, questionList }: QuestionImport) {
    title.value = question ?? ''
    const found = { material: materialList, question: questionList }
    for (const kind of ['material', 'question'] as const) {
      const added = (found[kind] ?? []).map(fromParagraphs)
      const list = lists[kind]
      if (!added.length) continue
      const [first, ...others] = list.value
      if (!first!.content && !others.length) {
        added[0]!.id = first!.id // The user has emptied the first entry, but the platform may have stored its old text. With the same id, the new text replaces the old one.
        list.value = added
      } else list.value = [...list.value, ...added]
    }
    if (!materialList && !questionList) tellUser('请按照题目格式正确上传')
  }

  const currentState = () =>
    JSON.stringify([
      title.value,
      share.value,
      ...Object.values(lists).map(({ value }) => value.map(({ content }) => content).filter(Boolean)),
    ])
  const initialState = currentState()
  /** The state of the form that the platform has stored, to find out whether the user has changed anything since. */
  let storedState = initialState

  let savedEntries: Record<'material' | 'question', QuestionSetText[]> | undefined
  /**
   * Loads the ids of the saved entries, because the answer to saving doesn't contain them. Without the ids, the next save would add all
   * entries again.
   */
  async function loadIds() {
    if (!savedEntries) return
    const answer = await getQuestionsMaterial({ id: id.value })
    if (answer.code !== 200 || !answer.data) throw answer
    const stored = { material: answer.data.material ?? [], question: answer.data.questions ?? [] }
    for (const kind of ['material', 'question'] as const) {
      const knownIds = savedEntries[kind].map(({ id }) => String(id))
      const newEntries = stored[kind].filter(({ id }) => !knownIds.includes(String(id)))
      const added = savedEntries[kind].filter(({ id }) => !id)
      added.forEach((entry, index) => {
        // The platform appends new entries, so the last entries are the new ones.
        entry.id = newEntries[newEntries.length - added.length + index]?.id ?? ''
      })
    }
    savedEntries = undefined
  }

  const isComplete = useFormCheck(() => {
    const empty = (['material', 'question'] as const).find(kind => !lists[kind].value.some(({ content }) => content))
    return empty && fieldProblem(empty, '至少上传一篇材料和一个问题')
  })
  async function save() {
    const written = {
      material: lists.material.value.filter(({ content }) => content),
      question: lists.question.value.filter(({ content }) => content),
    }
    await loadIds() // loads the ids that are still missing if loading them has failed after the last save
    const sent = currentState()
    const set: SelfQuestionRequest = {
      id: id.value,
      examType: target.value?.typeId ?? ExamType.national,
      questionMain: title.value,
      material: written.material.map(entry => ({ mid: entry.id, content: toMarkup(entry) })),
      question: written.question.map(entry => ({ qid: entry.id, content: toMarkup(entry) })),
      share: share.value ? 1 : 0,
      areaCode: target.value?.areaCode ?? 10,
    }
    const storedId = await accepted(id.value ? saveTimu(set) : sendOnce('题目', () => saveTimu(set)))
    const message = id.value ? '修改成功' : '上传成功'
    draft?.drop() // before the next line, because only a set without an id is a draft
    id.value = storedId
    storedState = sent
    savedEntries = written
    await loadIds().catch(ignoreFailure)
    return message
  }
  function clear() {
    title.value = id.value = ''
    lists.material.value = [emptyEntry()]
    lists.question.value = [emptyEntry()]
    share.value = false
    storedState = initialState
    savedEntries = undefined
  }

  let draft: { drop: () => void } | undefined
  /** Keeps a question set that isn't saved yet as a draft on the phone. */
  const keepAsDraft = () => {
    draft = keepDraft(
      'ownQuestion',
      () => {
        const draft = {
          title: title.value,
          material: lists.material.value,
          question: lists.question.value,
          share: share.value,
        }
        const isWritten = draft.title || [...draft.material, ...draft.question].some(({ content }) => content)
        return isWritten && !id.value ? draft : undefined
      },
      draft => {
        clear()
        if (!draft) return
        title.value = draft.title
        lists.material.value = draft.material
        lists.question.value = draft.question
        share.value = draft.share
      },
    )
  }

  return {
    target,
    title,
    lists,
    share,
    id,
    addImport,
    isComplete,
    save,
    keepAsDraft,
    isChanged: () => currentState() !== storedState,
  }
}
