import { openedLibraryText } from '@/store/handovers'
import { openLibraryFile } from '@/api/messages/assistant'
import { accepted } from '@/utils/calls/request'
import { openPage, pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { withLoadingCover } from '@/utils/state/loadingCover'

/** Opens a text of the platform's library: a law, a document from the web or, with `isCase`, a court case. */
export async function openLibraryText(md5Label: string, isCase = false) {
  const isHere = rememberCurrentPage()
  const text = await accepted(
    withLoadingCover(() => openLibraryFile({ md5Label, ...(isCase && { originalId: 0 }) }), '加载中...'),
  )
  if (!isHere()) return
  openedLibraryText.put(text)
  await openPage(pageUrl('/pages_AIAid/informationAi/casePage'))
}
