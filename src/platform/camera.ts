import { last } from 'es-toolkit'
// #ifdef H5
import * as web from './camera.web'
// #endif

/** How long a photo may take, in ms. When the camera has no picture, Android never answers. */
const LONGEST_PHOTO = 5000
export interface Camera {
  /** Takes a photo and returns its path. */
  takePhoto: () => Promise<string>
  close: () => void
}
type Box = Pick<UniApp.NodeInfo, 'top' | 'left' | 'width' | 'height'>
/**
 * Shows the picture of the back camera in the element with this id. `box` is the position and size of the element in px. On the phone, the
 * picture covers everything else in this place.
 */
export function openCamera(id: string, box: Box): Promise<Camera> {
  // #ifdef H5
  return web.openCamera(id)
  // #endif
  // #ifndef H5
  const px = Object.fromEntries(Object.entries(box).map(([name, length]) => [name, `${length}px`]))
  const camera = plus.video.createLivePusher(id, { ...px, position: 'static', mode: 'FHD', muted: true })
  const page = last(getCurrentPages()) as unknown as { $getAppWebview: () => { append: (control: object) => void } }
  page.$getAppWebview().append(camera)
  const start = setTimeout(() => camera.preview(), 500) // the camera takes its size from the element, which must be drawn first
  const takePhoto = () =>
    new Promise<string>((resolve, reject) => {
      const fail = () => reject(new Error('拍照失败，请重试'))
      setTimeout(fail, LONGEST_PHOTO)
      camera.snapshot(((photo: { tempImagePath: string }) => resolve(photo.tempImagePath)) as () => void, fail)
    })
  const close = () => {
    clearTimeout(start)
    camera.close()
  }
  return Promise.resolve({ takePhoto, close })
  // #endif
}
