import { textvalue } from '@/store/handovers'
import { type DocumentHtml, openLibraryFile } from '@/api/messages/assistant'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'
import { covered } from '@/utils/state/loadingCover'

let held: DocumentHtml | undefined
/** The text waits in memory: with its pictures it can be too large for a browser's storage, which only serves a reload. */
export const libraryText = {
  put(text: DocumentHtml) {
    held = text
    try {
      textvalue.put(text)
    } catch {
      textvalue.drop()
    }
  },
  read: () => held ?? textvalue.read(),
  drop() {
    held = undefined
    textvalue.drop()
  },
}

/** Opens a text of the platform's library: a law, a document from the web, or a court case, which is asked for by an `originalId` too. */
export async function openLibrary(md5Label: string, isCase = false) {
  const isHere = stillHere()
  const answer = await covered(() => openLibraryFile({ md5Label, ...(isCase && { originalId: 0 }) }), '加载中...')
  if (answer.code !== 200) throw answer
  if (!isHere()) return
  libraryText.put(answer.data)
  await openPage(pageUrl('/pages_AIAid/informationAi/casePage'))
}
