import { openDocumentSync } from '@/utils/files/openDocument'

/** Shows an issued invoice: a picture on the whole screen, a document in the phone's viewer. */
export async function openInvoiceFile(url?: string) {
  if (!url) throw new Error('获取发票失败')
  if (/\.(jpe?g|png|gif|bmp)$/i.test(url)) uni.previewImage({ urls: [url] })
  else await openDocumentSync({ path: url, name: '发票' })
}
