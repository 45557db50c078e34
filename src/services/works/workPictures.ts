import { downloadForPainting, downloadWork } from '@/api/studio/painting'
import { requestPermission } from '@/platform/permissions'
import { isIos } from '@/platform/system'
import { saveImageToPhotosAlbum } from '@/utils/files/download'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { splitUrls } from '@/utils/text/text'
import type { Id } from '@/utils/text/id'

/**
 * Returns the address of the PNG copy of a picture. `number` is the position of the picture in its work, from 1. Only the first nine
 * pictures have a PNG copy. For all others, the address is returned unchanged.
 */
export function getPngCopyUrl(url: string, number: number) {
  const [name] =
    number > 9 ? [] : [`_${number}_${number}.webp`, `_${number}.webp`].filter(ending => url.endsWith(ending))
  if (!name) return url
  return `${url.slice(0, name.length === 9 ? -7 : -5)}.png`.replace(/webp/g, 'png')
}

/** iPhones can't show WebP before iOS 14. */
const canShowWebp = () =>
  !isIos() || parseInt(uni.getSystemInfoSync().osVersion ?? uni.getSystemInfoSync().system.replace(/\D+/, '')) >= 14

/** Returns the addresses of a work's pictures in a format that this phone can show. */
export const getWorkPictureUrls = (urls?: string | null) =>
  splitUrls(urls).map((url, index) => (canShowWebp() ? url : getPngCopyUrl(url, index + 1)))

/**
 * Saves one picture of a work into the phone's album; `number` counts from 1. The work is a published one, unless `isOwnPainting` is true.
 */
export const saveWorkPicture = (id: Id, number: number, isOwnPainting = false) =>
  withLoadingCover(async () => {
    const { data } = await (isOwnPainting
      ? downloadForPainting({ paintingId: id, paintingPicIndex: number })
      : downloadWork({ workId: id, workPicIndex: number }))
    if (!data) throw new Error('图片下载失败')
    if (!isIos() && !(await requestPermission('file'))) throw new Error('获取权限失败，将无法保存到相册哦~')
    const [address = '', ...query] = data.split('?')
    await saveImageToPhotosAlbum([getPngCopyUrl(address, number), ...query].join('?'))
  }, '下载中')
