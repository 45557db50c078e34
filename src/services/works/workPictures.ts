import { downloadForPainting, downloadWork } from '@/api/studio/painting'
import { isIos, permit } from '@/platform/native'
import { saveImageToPhotosAlbum } from '@/utils/files/download'
import { covered } from '@/utils/state/loadingCover'
import { splitUrls } from '@/utils/text/text'
import type { Id } from '@/utils/text/id'

/** The PNG copy of picture `number` of a work; other addresses stay. Only the first nine pictures have one. */
export function pngAddress(url: string, number: number) {
  const [name] = number > 9 ? [] : [`_${number}_${number}.webp`, `_${number}.webp`].filter(end => url.endsWith(end))
  if (!name) return url
  return `${url.slice(0, name.length === 9 ? -7 : -5)}.png`.replaceAll('webp', 'png')
}

/** iPhones before iOS 14 show no WebP. */
const knowsWebp = () =>
  !isIos() || parseInt(uni.getSystemInfoSync().osVersion ?? uni.getSystemInfoSync().system.replace(/\D+/, '')) >= 14

/** The pictures of a work, as this phone can show them. */
export const workPictures = (urls?: string | null) =>
  splitUrls(urls).map((url, index) => (knowsWebp() ? url : pngAddress(url, index + 1)))

/** Puts one picture of a work, counted from 1, into the album. `own`: a painting of the user's; else a published work. */
export const saveWorkPicture = (id: Id, number: number, own = false) =>
  covered(async () => {
    const { data } = await (own
      ? downloadForPainting({ paintingId: id, paintingPicIndex: number })
      : downloadWork({ workId: id, workPicIndex: number }))
    if (!data) throw new Error('图片下载失败')
    if (!isIos() && !(await permit('file'))) throw new Error('获取权限失败，将无法保存到相册哦~')
    const [address = '', ...query] = data.split('?')
    await saveImageToPhotosAlbum([pngAddress(address, number), ...query].join('?'))
  }, '下载中')
