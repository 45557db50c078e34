import { onShow } from '@dcloudio/uni-app'
import type { StoredFile } from '@/api/shop/product'
import { shopingImg, shopingVideo } from '@/store/handovers'
import { openPage, pageUrl } from '@/utils/pages/page'

interface Taken {
  /** A picture, cropped and stored. */
  picture: (file: StoredFile) => void
  /** A video that is still on the phone. */
  video: (file: { path: string; name: string }) => void
}

/** Opens the camera page, which takes and crops several pictures or takes a video. The form gets them when the user is back. */
export function useCamera({ picture, video }: Taken) {
  let away = false
  onShow(() => {
    if (!away) return
    away = false
    shopingImg.take()?.forEach(picture)
    const taken = shopingVideo.take()
    if (taken && 'videoSrc' in taken) video({ path: taken.videoSrc, name: taken.name })
  })
  /** `count`: the pictures that the form has already. */
  return (count: number) => {
    shopingImg.drop()
    shopingVideo.drop()
    away = true
    return openPage(pageUrl('/pages_potential_stores/camera/camera', { imgLength: count }))
  }
}
