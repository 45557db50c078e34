import { openLibraryFile, type DocumentHtml } from '@/api/assistant'
import { handover } from '@/utils/handover'
import { openPage, pageUrl } from '@/utils/page'
import { quiet } from '@/utils/request'
import { covered } from '@/utils/useBusy'

export const libraryText = handover<DocumentHtml>('textvalue')

/** Opens a text of the platform's library: a case, a law, a document from the web. */
export async function openLibrary(md5: string) {
  const answer = await covered(() => openLibraryFile({ md5Label: md5, originalId: 0 }, quiet), '加载中...')
  if (answer.code !== 200) throw answer
  libraryText.put(answer.data)
  await openPage(pageUrl('/pages_AIAid/informationAi/casePage'))
}
