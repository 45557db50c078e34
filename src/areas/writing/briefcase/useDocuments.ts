import type { FileRef } from '@/utils/files/download'
import { openDocumentSync } from '@/utils/files/openDocument'
import { quiet } from '@/utils/calls/request'
import { covered, useBusy } from '@/utils/state/useBusy'
import { getReferenceDetailsList, type DraftRecord } from '@/areas/writing/api/briefcase'

const keyOf = ({ id, title, createTime }: DraftRecord) => String(id ?? title + createTime)

/** Opens finished documents in the phone's viewer; each comes to the phone once. */
export function useDocuments() {
  const files = new Map<string, FileRef>()
  const { run } = useBusy()
  function show(path: string, name: string) {
    const file = files.get(path) ?? { path, name }
    files.set(path, file)
    return covered(() => openDocumentSync(file), '加载中')
  }
  return {
    open: (path: string, name: string) => run(() => show(path, name)),
    /** The document of a record of the history; it may have been written since that was read. */
    openDraft: (draft: DraftRecord) =>
      run(async () => {
        let path = draft.ossUrl
        if (!path) {
          const { data } = await getReferenceDetailsList({ page: 1, limit: 10 }, quiet)
          path = data?.data?.find(one => keyOf(one) === keyOf(draft))?.ossUrl
        }
        if (!path) throw new Error('文稿尚未生成')
        await show(path, draft.title)
      }),
  }
}
