import { takingCharacters } from '@/api/writing/document'
import { covered } from '@/utils/state/loadingCover'
import { relayFile, uploadFiles } from './upload'

interface Steps {
  /** Lets the user cut the photo, as the cropper's `crop` does. */
  crop?: (path: string) => Promise<string | undefined>
  /** Said when the user picks none. */
  cancelled?: string
}

/** The text in a photo that the user takes or picks. Nothing when he picks none; a failure rejects with the words for the user. */
export async function photoText({ crop, cancelled }: Steps = {}) {
  const picked = await uploadFiles({
    type: 'image',
    extension: ['jpg', 'png'],
    isTemp: true,
    fileLimit: 20971520,
  }).catch((reason: Error) => {
    if (!/cancel|abort/.test(reason.message)) throw reason
    if (cancelled) throw new Error(cancelled)
  })
  const path = picked?.[0]?.path
  const cut = path && crop ? await crop(path) : path
  if (!cut) return
  return covered(async () => {
    const { code, data } = await takingCharacters({ fileUrl: await relayFile(cut) })
    if (code !== 200 || !data) throw new Error('未识别到文字')
    return data
  }, '文字识别中')
}
