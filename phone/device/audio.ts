import { Events } from './events'
import { store, urlOf } from './files'

/** Sound: the browser's player under the phone's names. */
export class Player extends Events {
  audio = new Audio()
  constructor() {
    super()
    for (const [event, name] of [
      ['play', 'play'],
      ['pause', 'pause'],
      ['ended', 'ended'],
      ['canplay', 'canplay'],
      ['error', 'error'],
    ] as const)
      this.audio.addEventListener(event, () => this.fire(name, { code: 0 }))
  }
  setStyles({ src, loop, volume, autoplay }: { src?: string; loop?: boolean; volume?: number; autoplay?: boolean }) {
    if (src) this.audio.src = urlOf(src)
    Object.assign(this.audio, { loop: !!loop, autoplay: !!autoplay, volume: volume ?? 1 })
  }
  setSessionCategory() {}
  play() {
    this.audio.play().catch(() => {})
  }
  resume() {
    this.play()
  }
  pause() {
    this.audio.pause()
  }
  stop() {
    this.audio.pause()
    this.audio.currentTime = 0
    this.fire('stop')
  }
  close() {
    this.audio.pause()
    this.audio.src = ''
  }
  seekTo(seconds: number) {
    this.audio.currentTime = seconds
  }
  isPaused() {
    return this.audio.paused
  }
  getDuration() {
    return this.audio.duration
  }
  getPosition() {
    return this.audio.currentTime
  }
  getBuffered() {
    return 0
  }
}

/** The phone's recorder, whose file the app gets once it has stopped. */
let recording: MediaRecorder | undefined
export const recorder = {
  async record(_options: object, done: (path: string) => void, failed: (reason: object) => void) {
    try {
      const microphone = await navigator.mediaDevices.getUserMedia({ audio: true })
      const mine = (recording = new MediaRecorder(microphone))
      mine.ondataavailable = ({ data }) => {
        microphone.getTracks().forEach(track => track.stop())
        done(store(data, '_doc/uniapp_temp/recorder/'))
      }
      mine.start()
    } catch {
      failed({ code: 2, message: '没有录音权限' })
    }
  },
  stop: () => recording?.stop(),
}
