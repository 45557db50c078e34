import { ShareType } from '@/platform/wechat'
import { saveImageToPhotosAlbum } from './download'
import { sharePage } from '@/utils/pages/share'
import { tellUser } from '@/utils/state/toast'

/** Shows pictures full screen, beginning with `current`. After a long press, the user can share or save the picture. */
export const previewPictures = (urls: string[], current: string) =>
  uni.previewImage({
    urls,
    current,
    longPressActions: {
      itemList: ['发送给朋友', '保存图片'],
      success: ({ index, tapIndex }: { index: number; tapIndex: number }) => {
        const imageUrl = urls[index]!
        const action = tapIndex ? saveImageToPhotosAlbum(imageUrl) : sharePage({ type: ShareType.picture, imageUrl })
        action.catch(tellUser)
      },
    },
  } as UniApp.PreviewImageOptions)
