import { openedLibraryText } from '@/store/handovers'
import { openLibraryFile } from '@/api/messages/assistant'
import { accepted } from '@/utils/calls/request'
import { openPage, pageUrl, whileHere } from '@/utils/pages/page'
import { withLoadingCover } from '@/utils/state/loadingCover'

/** Opens a text of the platform's library: a law, a document from the web or, with `isCase`, a court case. */
export async function openLibraryText(md5Label: string, isCase = false) {
  const load = () => openLibraryFile({ md5Label, ...(isCase && { originalId: 0 }) })
  const text = await whileHere(accepted(withLoadingCover(load, '加载中...')))
  openedLibraryText.put(text)
  await openPage(pageUrl('/pages_AIAid/informationAi/casePage'))
}
