import { ShareType } from '@/platform/plugins'
import { saveImageToPhotosAlbum } from './download'
import { sharePage } from '@/utils/pages/share'
import { tell } from '@/utils/state/toast'

/** Pictures full screen, from the tapped one; a long press sends or saves the one that shows. */
export const previewPictures = (urls: string[], current: string) =>
  uni.previewImage({
    urls,
    current,
    longPressActions: {
      itemList: ['发送给朋友', '保存图片'],
      success: ({ index, tapIndex }: { index: number; tapIndex: number }) => {
        const imageUrl = urls[index]!
        if (tapIndex) saveImageToPhotosAlbum(imageUrl).catch(tell)
        else sharePage({ type: ShareType.picture, imageUrl }).catch(() => {}) // it has shown the reason itself
      },
    },
  } as UniApp.PreviewImageOptions)
