import { ref } from 'vue'
import {
  delPaintingLexiconHistory,
  paintingLexiconHistory,
  paintingLexiconHistoryInfo,
  type LexiconRecord,
} from '@/api/painting'
import { usePagedList } from '@/components/pages/usePagedList'
import { quiet } from '@/utils/calls/request'
import { covered, useBusy } from '@/utils/state/useBusy'

/** One prompt in both languages. */
export interface Prompt {
  chinese: string
  english: string
}
export const pairs = (chinese?: string[] | null, english?: string[] | null): Prompt[] =>
  Array.from({ length: Math.max(chinese?.length ?? 0, english?.length ?? 0) }, (_, index) => ({
    chinese: chinese?.[index] ?? '',
    english: english?.[index] ?? '',
  }))

/** The former recognitions, and the prompts that are open. */
export function useLexicon() {
  const prompts = ref<Prompt[]>([])
  const { run } = useBusy()
  const list = usePagedList({
    key: ({ id }: LexiconRecord) => id,
    load: (page, limit) => paintingLexiconHistory({ page, limit }, quiet),
  })

  const view = ({ id }: LexiconRecord) =>
    run(async () => {
      const answer = await covered(() => paintingLexiconHistoryInfo({ id }, quiet))
      if (answer.code !== 200) throw answer
      prompts.value = pairs(answer.data?.responsePromptCn, answer.data?.promptOriginal)
    })
  const remove = ({ id }: LexiconRecord, then: () => unknown = () => {}) =>
    uni.showModal({
      title: '提示',
      content: '删除后数据将会消失，确定删除？',
      confirmText: '删除',
      success: ({ confirm }) => {
        if (confirm)
          run(async () => {
            const answer = await covered(() => delPaintingLexiconHistory({ id }, quiet))
            if (answer.code !== 200) throw answer
            list.drop(row => row.id === id)
            then()
          })
      },
    })
  return { list, prompts, view, remove }
}
