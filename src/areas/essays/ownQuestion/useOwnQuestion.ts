import { ref } from 'vue'
import { keepDraft } from '@/services/pages/keepDraft'
import { problem, useProblems } from '@/utils/pages/useProblems'
import { sendOnce } from '@/utils/state/sendOnce'
import { tell } from '@/utils/state/toast'
import { ExamType, getQuestionsMaterial } from '@/api/essays/essay'
import { type QuestionImport, type SelfQuestionRequest, saveTimu } from '@/api/essays/questions'
import { type Id } from '@/utils/text/id'

export interface Entry {
  id: Id
  content: string
}
export interface QuestionUploadTarget {
  /** 1 the national exam, 2 a province's, 3 a city's. */
  typeId: Id
  areaCode: Id
  city?: string
}

const fresh = (): Entry => ({ id: '', content: '' })
const fromParagraphs = (text: string): Entry => ({ id: '', content: text.replace(/<p>/g, '').replace(/<\/p>/g, '\n') })
const toMarkup = ({ content }: Entry) => content.replace(/\r?\n/g, '<br>')

/** A question set of one's own, typed or imported. */
export function useOwnQuestion() {
  const target = ref<QuestionUploadTarget>()
  const title = ref('')
  const lists = { material: ref([fresh()]), question: ref([fresh()]) }
  const share = ref(false)
  /** Once it is saved. */
  const id = ref<Id>('')

  function take({ question, materialList, questionList }: QuestionImport) {
    title.value = question ?? ''
    const found = { material: materialList, question: questionList }
    for (const kind of ['material', 'question'] as const) {
      const added = (found[kind] ?? []).map(fromParagraphs)
      const list = lists[kind]
      if (!added.length) continue
      const [first, ...others] = list.value
      if (!first!.content && !others.length) {
        added[0]!.id = first!.id // the platform knows the emptied entry: the new text takes its place
        list.value = added
      } else list.value = [...list.value, ...added]
    }
    if (!materialList && !questionList) tell('请按照题目格式正确上传')
  }

  const now = () =>
    JSON.stringify([
      title.value,
      share.value,
      ...Object.values(lists).map(({ value }) => value.map(({ content }) => content).filter(Boolean)),
    ])
  const empty = now()
  /** What the platform has. */
  let stored = empty

  let saved: Record<'material' | 'question', Entry[]> | undefined
  /** The platform names saved entries only when it is asked: without their ids the next save would add them again. */
  async function learnIds() {
    if (!saved) return
    const answer = await getQuestionsMaterial({ id: id.value })
    if (answer.code !== 200 || !answer.data) throw answer
    const known = { material: answer.data.material ?? [], question: answer.data.questions ?? [] }
    for (const kind of ['material', 'question'] as const) {
      const named = saved[kind].map(({ id }) => String(id))
      const others = known[kind].filter(({ id }) => !named.includes(String(id)))
      const added = saved[kind].filter(({ id }) => !id)
      added.forEach((entry, index) => {
        entry.id = others.at(index - added.length)?.id ?? '' // the platform adds new entries at the end
      })
    }
    saved = undefined
  }

  const isComplete = useProblems(() => {
    const empty = (['material', 'question'] as const).find(kind => !lists[kind].value.some(({ content }) => content))
    return empty && problem(empty, '至少上传一篇材料和一个问题')
  })
  async function save() {
    const written = {
      material: lists.material.value.filter(({ content }) => content),
      question: lists.question.value.filter(({ content }) => content),
    }
    await learnIds() // this may have failed after the last save
    const sent = now()
    const set: SelfQuestionRequest = {
      id: id.value,
      examType: target.value?.typeId ?? ExamType.national,
      questionMain: title.value,
      material: written.material.map(entry => ({ mid: entry.id, content: toMarkup(entry) })),
      question: written.question.map(entry => ({ qid: entry.id, content: toMarkup(entry) })),
      share: share.value ? 1 : 0,
      areaCode: target.value?.areaCode ?? 10,
    }
    const answer = await (id.value ? saveTimu(set) : sendOnce('题目', () => saveTimu(set)))
    if (answer.code !== 200) throw answer
    const done = id.value ? '修改成功' : '上传成功'
    id.value = answer.data
    stored = sent
    saved = written
    await learnIds().catch(() => {})
    return done
  }
  function clear() {
    title.value = id.value = ''
    lists.material.value = [fresh()]
    lists.question.value = [fresh()]
    share.value = false
    stored = empty
    saved = undefined
  }

  /** What is not saved yet waits on the phone. */
  const keep = () =>
    keepDraft(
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

  return { target, title, lists, share, id, take, isComplete, save, clear, keep, isChanged: () => now() !== stored }
}
