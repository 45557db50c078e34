import { openDocument } from '@/platform/native'
import { downloadFile, type FileRef } from './download'
import { pageUrl } from './page'

/** What the phone's document viewer opens. */
export const OPEN_DOCUMENT_TYPE = ['doc', 'xls', 'ppt', 'pdf', 'docx', 'xlsx', 'pptx']

/** Opens a document in the phone's viewer and remembers its local copy in the record; any other file goes to the download page. */
export async function openDocumentSync(file: FileRef, { isTemp = false } = {}) {
  const { path = '', name, tempFilePath } = file
  if (!OPEN_DOCUMENT_TYPE.includes(path.split('.').pop()!)) {
    uni.navigateTo({
      url: pageUrl('/pages_AIAid/commonDownLoadPage/commonDownLoadPage', { fileName: name, url: path }),
    })
    return
  }
  const local =
    isTemp || tempFilePath ? tempFilePath || path : path.startsWith('http') ? await downloadFile(file) : path
  await openDocument(local, name).catch(() => {
    throw new Error('文档打开失败，请检查是否安装了文档打开软件')
  })
  file.tempFilePath = local
  return local
}
