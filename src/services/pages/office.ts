import { openUrl } from '@/api/writing/document'
import type { WebAppQuery } from '@/components/pages/webApp'
import { env } from '@/env'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'
import { getToken, storedUser } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'

/** A page of the office's host, which keeps nothing for somebody it doesn't know. */
export const openOffice = (path: string, query: Omit<WebAppQuery, 'webUrl'>) =>
  getToken()
    ? openPage(pageUrl('/pages_editor/webView/webView', { webUrl: env.OFFICE_URL + path, ...query }))
    : showLoginModalSync()

/** A Word document of the user's. */
export const openWord = (id: Id, flieName: string) => openOffice('/toolHome', { id, flieName })

/** The AI writer with one of its documents, or with a new one. */
export const openWriter = (fileId?: Id, path = fileId ? '/markdownEditor' : '/markdown') =>
  openOffice(path, { uid: storedUser().userId, fileId, title: 'AIMorvel' })

/** Makes a file a document of the user's and opens it for editing. */
export async function editFile(url: string, title: string) {
  const isHere = stillHere()
  const answer = await openUrl({ url, title })
  if (answer.code !== 200) throw answer
  if (isHere()) await openWord(answer.data.id, answer.data.title || title)
}
