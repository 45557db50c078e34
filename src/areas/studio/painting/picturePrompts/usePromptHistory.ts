import { ref } from 'vue'
import {
  type LexiconRecord,
  delPaintingLexiconHistory,
  paintingLexiconHistory,
  paintingLexiconHistoryInfo,
} from '@/api/studio/painting'
import { usePagedList } from '@/components/pages/usePagedList'
import { accepted } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { withLoadingCover } from '@/utils/state/loadingCover'

/** A prompt in Chinese and in English. */
export interface Prompt {
  chinese: string
  english: string
}
export const toPrompts = (chinese?: string[] | null, english?: string[] | null): Prompt[] =>
  Array.from({ length: Math.max(chinese?.length ?? 0, english?.length ?? 0) }, (_, index) => ({
    chinese: chinese?.[index] ?? '',
    english: english?.[index] ?? '',
  }))

/** The pictures that the user has turned into prompts before, and the prompts that the page shows. */
export function usePromptHistory() {
  const prompts = ref<Prompt[]>([])
  const { run } = useBusy()
  const list = usePagedList({
    key: ({ id }: LexiconRecord) => id,
    load: (page, limit) => paintingLexiconHistory({ page, limit }),
  })

  const view = ({ id }: LexiconRecord) =>
    run(async () => {
      const record = await accepted(withLoadingCover(() => paintingLexiconHistoryInfo({ id })))
      prompts.value = toPrompts(record?.responsePromptCn, record?.promptOriginal)
    })
  const remove = (row: LexiconRecord) =>
    list.remove(row, { title: '提示', message: '删除后数据将会消失，确定删除？', confirmTxt: '删除' }, () =>
      withLoadingCover(() => delPaintingLexiconHistory({ id: row.id })),
    )
  return { list, prompts, view, remove }
}
