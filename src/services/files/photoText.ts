import { takingCharacters } from '@/api/writing/document'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { storeFileByBackend, uploadFiles } from './upload'

interface Steps {
  /** Lets the user crop the photo. Pages pass the function `crop` of their cropper component. */
  crop?: (path: string) => Promise<string | undefined>
  /** The message when the user selects no photo. */
  cancelled?: string
}

/**
 * Lets the user take or select a photo, and returns the text in it. Returns undefined when he selects none. Rejects with a message for the
 * user.
 */
export async function readPhotoText({ crop, cancelled }: Steps = {}) {
  const photos = await uploadFiles({
    type: 'image',
    extension: ['jpg', 'png'],
    isTemp: true,
    fileLimit: 20971520,
  }).catch((reason: Error) => {
    if (!/cancel|abort/.test(reason.message)) throw reason
    if (cancelled) throw new Error(cancelled)
  })
  const path = photos?.[0]?.path
  const croppedPath = path && crop ? await crop(path) : path
  if (!croppedPath) return
  return withLoadingCover(async () => {
    const { code, data } = await takingCharacters({ fileUrl: await storeFileByBackend(croppedPath) })
    if (code !== 200 || !data) throw new Error('未识别到文字')
    return data
  }, '文字识别中')
}
