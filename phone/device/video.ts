import { EventEmitter } from './events'
import { openCameras, storeFile, toBrowserUrl } from './files'
import { readState, requestPermission } from './permissions'
import { isIphone } from './system'

type Style = Partial<
  Record<'src' | 'poster' | 'object-fit' | 'top' | 'left' | 'width' | 'height' | 'position', string> &
    Record<'autoplay' | 'controls' | 'loop' | 'muted', boolean>
>

/** The phone's own video player. It is a native control, which lies above everything that the page draws. */
export class VideoPlayer extends EventEmitter {
  element = document.createElement('video')
  constructor(style: Style) {
    super()
    this.setStyles(style)
    for (const name of ['play', 'pause', 'ended', 'waiting', 'error'])
      this.element.addEventListener(name, () => this.fire(name, { detail: {} }))
    this.element.addEventListener('timeupdate', () =>
      this.fire('timeupdate', { detail: { currentTime: this.element.currentTime, duration: this.element.duration } }),
    )
  }
  setStyles(style: Style) {
    const {
      src,
      poster,
      autoplay,
      controls,
      loop,
      muted,
      top,
      left,
      width,
      height,
      position,
      'object-fit': objectFit,
    } = style
    if (src && this.element.src !== toBrowserUrl(src)) this.element.src = toBrowserUrl(src)
    if (poster) this.element.poster = poster
    Object.assign(
      this.element,
      Object.fromEntries(
        Object.entries({ autoplay, controls, loop, muted }).filter(([, value]) => value !== undefined),
      ),
    )
    Object.assign(this.element.style, {
      zIndex: 2147483647,
      background: '#000',
      ...(position && { position: position === 'absolute' ? 'fixed' : 'absolute' }),
      ...Object.fromEntries(Object.entries({ top, left, width, height, objectFit }).filter(([, value]) => value)),
    })
  }
  play() {
    this.element.play().catch(() => {})
  }
  pause() {
    this.element.pause()
  }
  stop() {
    this.element.pause()
  }
  seek(seconds: number) {
    this.element.currentTime = seconds
  }
  requestFullScreen() {
    void this.element.requestFullscreen()
  }
  exitFullScreen() {
    void document.exitFullscreen()
  }
  show() {
    this.element.hidden = false
  }
  hide() {
    this.element.hidden = true
  }
  close() {
    this.element.remove()
  }
}

/**
 * Shows the picture of the camera and takes photos. Like the video player, it is a native control, which lies above the page. It is made
 * for live broadcasts, so on Android it needs the microphone, too: without it, the picture stays black, and a photo never comes.
 */
export class LivePusher extends VideoPlayer {
  stream?: MediaStream
  async preview() {
    const reasons = {
      camera: { code: 1001, message: '用户禁止使用摄像头' },
      record: { code: 1002, message: '用户禁止使用录音' },
    }
    for (const permission of ['camera', ...(isIphone ? [] : ['record' as const])] as const)
      if (!(await requestPermission(permission))) return this.fire('error', { detail: reasons[permission] })
    if (readState().cameraInUse) return
    this.element.srcObject = this.stream = await navigator.mediaDevices.getUserMedia({ video: true })
    openCameras.add(this)
    this.play()
  }
  snapshot(done: (photo: object) => void, failed: (reason: object) => void) {
    const { videoWidth: width, videoHeight: height } = this.element
    if (!width) return isIphone && failed({ code: -99, message: 'fail' })
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    canvas.getContext('2d')!.drawImage(this.element, 0, 0)
    canvas.toBlob(photo => done({ width, height, tempImagePath: storeFile(photo!, '_doc/camera/') }), 'image/jpeg')
  }
  override close() {
    this.stream?.getTracks().forEach(track => track.stop())
    openCameras.delete(this)
    super.close()
  }
}
