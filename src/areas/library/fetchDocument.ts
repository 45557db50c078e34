import { getMD5ToWord } from '@/api/library/reader'
import { env } from '@/env'
import { copyAsWord, storeFile, openDocument, readFileStart } from '@/platform/files'
import { whileHere } from '@/utils/pages/page'
import { failWith, ignoreFailure } from '@/utils/calls/reportFault'
import { buildURL } from '@/utils/pages/buildURL'
import { fetchFile } from '@/utils/files/download'
import { getFileExtension } from '@/utils/files/fileType'
import { getToken } from '@/utils/calls/token'
import type { ApiResponse } from '@/utils/calls/request'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { parseJson } from '@/utils/text/text'
import { getFailureReason } from '@/utils/text/refusals'

const FAILURE_TEXT = '下载失败，请重试'

/** Downloads a document of the library to the phone and opens it. */
export async function downloadAndOpenDocument(md5Label: string, name = '') {
  const fetch = () =>
    fetchFile({
      url: env.API_URL + buildURL(getMD5ToWord.path, { md5Label }),
      header: { Authorization: `bearer ${getToken()}`, 'content-type': 'application/x-www-form-urlencoded' },
    })
  const { tempFilePath } = await whileHere(withLoadingCover(fetch, '加载中').catch(failWith(FAILURE_TEXT)))
  // when the document has no file, the platform sends its refusal as JSON text, which is then stored as the downloaded file
  const answer = parseJson<Partial<ApiResponse>>(await readFileStart(tempFilePath).catch(ignoreFailure), {})
  if (answer.code) throw new Error((answer.code !== 200 && getFailureReason(answer)) || FAILURE_TEXT)
  // The address of the file has no extension, so the phone may have stored it without one.
  const path = getFileExtension(tempFilePath) ? tempFilePath : await whileHere(copyAsWord(tempFilePath))
  const savedPath = (await storeFile(path).catch(ignoreFailure)) ?? path
  await openDocument(savedPath, name).catch(failWith('文档打开失败，请检查是否安装了文档打开软件'))
}
