import { accepted } from '@/utils/calls/request'
import type { FileRef } from '@/utils/files/download'
import { openDocumentSync } from '@/utils/files/openDocument'
import { whileHere } from '@/utils/pages/page'
import { useBusy } from '@/utils/state/useBusy'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { type DraftRecord, getReferenceDetailsList } from '@/api/writing/briefcase'

/** The file name of a document. It contains the keywords of the document, because many documents have the same title. */
export const getDocumentFileName = ({ title, keyWords }: Pick<DraftRecord, 'title' | 'keyWords'>) =>
  `${title} ${keyWords ?? ''}`
    .replace(/[\\/:*?"<>|\s]+/g, ' ')
    .trim()
    .slice(0, 50)

const keyOf = ({ id, title, createTime }: DraftRecord) => String(id ?? title + createTime)

/** Requests the address of the document's file, for a document that was not finished yet when its record was loaded. */
async function findDocument(draft: DraftRecord) {
  const limit = 50
  for (let page = 1; ; page++) {
    const drafts = await accepted(getReferenceDetailsList({ page, limit }))
    const rows = drafts?.data ?? []
    const found = rows.find(row => keyOf(row) === keyOf(draft))
    if (found || rows.length < limit) return found?.ossUrl
  }
}

/** Opens finished documents in the phone's viewer. Each document is downloaded only once. */
export function useDocumentViewer() {
  const files = new Map<string, FileRef>()
  const { run } = useBusy()
  function show(path: string, name: string) {
    const file = files.get(path) ?? { path, name }
    files.set(path, file)
    return withLoadingCover(() => openDocumentSync(file), '加载中')
  }
  return {
    open: (path: string, name: string) => run(() => show(path, name)),
    /** Opens the document of a record in the history. It may have been finished after the record was loaded. */
    openDraft: (draft: DraftRecord) =>
      run(async () => {
        const path = draft.ossUrl || (await whileHere(findDocument(draft)))
        if (!path) throw new Error('文稿尚未生成')
        await show(path, getDocumentFileName(draft))
      }),
  }
}
