import type { FileRef } from '@/utils/files/download'
import { openDocumentSync } from '@/utils/files/openDocument'
import { useBusy } from '@/utils/state/useBusy'
import { covered } from '@/utils/state/loadingCover'
import { type DraftRecord, getReferenceDetailsList } from '@/api/writing/briefcase'

/** Many have the same title. */
export const nameOf = ({ title, keyWords }: Pick<DraftRecord, 'title' | 'keyWords'>) =>
  `${title} ${keyWords ?? ''}`
    .replace(/[\\/:*?"<>|\s]+/g, ' ')
    .trim()
    .slice(0, 50)

const keyOf = ({ id, title, createTime }: DraftRecord) => String(id ?? title + createTime)

/** Where the document of a record is by now. */
async function findDocument(draft: DraftRecord) {
  const limit = 50
  for (let page = 1; ; page++) {
    const answer = await getReferenceDetailsList({ page, limit })
    if (answer.code !== 200) throw answer
    const rows = answer.data?.data ?? []
    const found = rows.find(one => keyOf(one) === keyOf(draft))
    if (found || rows.length < limit) return found?.ossUrl
  }
}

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
        const path = draft.ossUrl || (await findDocument(draft))
        if (!path) throw new Error('文稿尚未生成')
        await show(path, nameOf(draft))
      }),
  }
}
