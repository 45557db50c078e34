import { storeFile, openDocument } from '@/platform/files'
import { isIos } from '@/platform/system'
import { failWith, ignoreFailure } from '@/utils/calls/reportFault'
import { downFile, downloadFile, type FileRef } from './download'
import { getFileExtension } from './fileType'
import { previewPictures } from './previewPictures'
import { pageUrl, rememberCurrentPage, whileHere } from '@/utils/pages/page'
import { toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'

/** The types of documents that the phone's viewer can open. */
export const OPEN_DOCUMENT_TYPE = ['doc', 'xls', 'ppt', 'pdf', 'docx', 'xlsx', 'pptx']

/**
 * Opens a document in the phone's viewer and stores the path of the downloaded copy in `file`. If the viewer can't open this type of file,
 * the app's download page opens instead.
 */
export async function openDocumentSync(file: FileRef, { isTemp = false } = {}) {
  const { path = '', name, tempFilePath } = file
  if (!OPEN_DOCUMENT_TYPE.includes(getFileExtension(path))) {
    uni.navigateTo({
      url: pageUrl('/pages_AIAid/commonDownLoadPage/commonDownLoadPage', { fileName: name, url: path }),
    })
    return
  }
  const isRemote = !isTemp && !tempFilePath && path.startsWith('http')
  const local = isRemote ? await whileHere(downloadFile(file)) : tempFilePath || path
  await openDocument(local, name).catch(failWith('文档打开失败，请检查是否安装了文档打开软件'))
  file.tempFilePath = local
  return local
}

/** Shows a picture full screen, and any other file in the phone's viewer. */
export async function showFile(path: string, name: string) {
  if (/^(jpe?g|png|gif|bmp|webp)$/.test(getFileExtension(path))) previewPictures([path], path)
  else await openDocumentSync({ path, name })
}

/** Opens a document in the phone's viewer. A loading cover is shown until it has been downloaded. */
export const showDocument = (url: string, name: string) =>
  withLoadingCover(
    () =>
      new Promise<void>((resolve, reject) =>
        downFile(url, name, ({ code }) => (code === 200 ? resolve() : reject(new Error('文档打开失败，请重试')))),
      ),
    '加载中',
  )

/** Downloads a file, keeps it on the phone, and opens it if the phone's viewer can do so. */
export async function saveDocument(file: FileRef, message = '文件已下载到手机') {
  const isHere = rememberCurrentPage()
  const local = await downloadFile(file)
  const savedPath = isIos() ? local : await storeFile(local)
  toast(message)
  if (isHere()) await openDocument(savedPath, file.name).catch(ignoreFailure)
}
