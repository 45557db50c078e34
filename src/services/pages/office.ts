import { openUrl } from '@/api/writing/document'
import type { WebAppQuery } from '@/components/pages/webApp'
import { env } from '@/env'
import { accepted } from '@/utils/calls/request'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { openPage, pageUrl, whileHere } from '@/utils/pages/page'
import { getToken, storedUser } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'

/** Opens a page of the office, the web app for documents. The user must be signed in, because the office stores nothing for a visitor. */
export const openOfficePage = (path: string, query: Omit<WebAppQuery, 'webUrl'>) =>
  getToken()
    ? openPage(pageUrl('/pages_editor/webView/webView', { webUrl: env.OFFICE_URL + path, ...query }))
    : showLoginModalSync()

/** Opens one of the user's Word documents. */
export const openWordDocument = (id: Id, flieName: string) => openOfficePage('/toolHome', { id, flieName })

/** Opens the AI writer with one of its documents. Without `fileId`, it begins a new one. */
export const openAiWriter = (fileId?: Id, path = fileId ? '/markdownEditor' : '/markdown') =>
  openOfficePage(path, { uid: storedUser().userId, fileId, title: 'AIMorvel' })

/** Copies a file into the user's documents and opens the copy for editing. */
export async function editFileInOffice(url: string, title: string) {
  const file = await whileHere(accepted(openUrl({ url, title })))
  await openWordDocument(file.id, file.title || title)
}
