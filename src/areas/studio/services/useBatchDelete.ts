import { ref } from 'vue'
import type { usePagedList } from '@/components/pages/usePagedList'
import { accepted, type ApiResponse } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { closeOnBack } from '@/utils/pages/layers'
import { useBusy } from '@/utils/state/useBusy'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { useTickedRows } from '@/utils/state/useTicks'
import type { Id } from '@/utils/text/id'

interface Options<Row> {
  question: (count: number) => string
  /** Sends the request that deletes the ticked works on the platform. It may reject with the platform's refusal. */
  send: (ids: Id[], rows: Row[]) => Promise<ApiResponse>
}

/** The user ticks works of a list and deletes them together. */
export function useBatchDelete<Row extends { id: Id }>(
  list: ReturnType<typeof usePagedList<Row>>,
  { question, send }: Options<Row>,
) {
  const { ticked, isTicked, toggle, all, clear } = useTickedRows(list.rows, ({ id }) => id)
  const editing = ref(false)
  const { run } = useBusy()
  function edit(on: boolean) {
    editing.value = on
    clear()
  }
  closeOnBack(
    () => editing.value,
    () => edit(false),
  )
  const remove = () =>
    run(async () => {
      const rows = ticked.value
      const ids = rows.map(({ id }) => id)
      if (!ids.length || !(await confirm({ title: '提示', message: question(ids.length), confirmTxt: '删除' }))) return
      try {
        await accepted(withLoadingCover(() => send(ids, rows)))
        uni.showToast({ title: '删除成功', icon: 'success', duration: 1000 })
        list.drop(({ id }) => ids.includes(id))
      } finally {
        await list.reload() // loads the list again also after a lost answer, because the works may have been deleted
      }
      if (!list.rows.value.length) edit(false)
    })
  return { editing, ticked, isTicked, toggle, all, edit, remove }
}
