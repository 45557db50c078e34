import { EventEmitter } from './events'
import { storeFile, toBrowserUrl } from './files'

/** Plays sound with the browser's player. Its functions and events have the names of the phone's player. */
export class Player extends EventEmitter {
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
    if (src) this.audio.src = toBrowserUrl(src)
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

let recording: MediaRecorder | undefined
/** The phone's recorder. The app gets the path of the file through `done`, once the recording has stopped. */
export const recorder = {
  async record(_options: object, done: (path: string) => void, failed: (reason: object) => void) {
    try {
      const microphone = await navigator.mediaDevices.getUserMedia({ audio: true })
      const newRecording = (recording = new MediaRecorder(microphone))
      newRecording.ondataavailable = ({ data }) => {
        microphone.getTracks().forEach(track => track.stop())
        done(storeFile(data, '_doc/uniapp_temp/recorder/'))
      }
      newRecording.start()
    } catch {
      failed({ code: 2, message: '没有录音权限' })
    }
  },
  stop: () => recording?.stop(),
}
