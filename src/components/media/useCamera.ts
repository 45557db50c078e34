import { onShow } from '@dcloudio/uni-app'
import type { StoredFile } from '@/api/shop/product'
import { cameraPictures, cameraVideo } from '@/store/handovers'
import { openPage, pageUrl } from '@/utils/pages/page'

interface CameraResults {
  /** Called for each picture from the camera page. The picture is cropped and uploaded already. */
  picture: (file: StoredFile) => void
  /** Called for a video from the camera page. The video isn't uploaded yet. */
  video: (file: { path: string; name: string }) => void
}

/**
 * Returns a function that opens the camera page, where the user takes and crops several pictures or takes a video. The form gets them when
 * the user comes back.
 */
export function useCamera({ picture, video }: CameraResults) {
  let isAway = false
  onShow(() => {
    if (!isAway) return
    isAway = false
    cameraPictures.take()?.forEach(picture)
    const taken = cameraVideo.take()
    if (taken && 'videoSrc' in taken) video({ path: taken.videoSrc, name: taken.name })
  })
  /** @param count How many pictures the form has already. */
  return (count: number) => {
    cameraPictures.drop()
    cameraVideo.drop()
    isAway = true
    return openPage(pageUrl('/pages_potential_stores/camera/camera', { imgLength: count }))
  }
}
