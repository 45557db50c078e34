import { ShareType } from '@/platform/plugins'
import { saveImageToPhotosAlbum } from './download'
import { sharePage } from '@/utils/pages/share'

/** Pictures full screen, from the tapped one; a long press sends or saves the one that shows. */
export const previewPictures = (urls: string[], current: string) =>
  uni.previewImage({
    urls,
    current,
    longPressActions: {
      itemList: ['发送给朋友', '保存图片'],
      success: ({ index, tapIndex }: { index: number; tapIndex: number }) => {
        const imageUrl = urls[index]!
        const done = tapIndex ? saveImageToPhotosAlbum(imageUrl) : sharePage({ type: ShareType.picture, imageUrl })
        done.catch(() => {}) // told already
      },
    },
  } as UniApp.PreviewImageOptions)
