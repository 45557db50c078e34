import { createWavFile } from '../../src/utils/files/wav'
import { EventEmitter } from './events'
import { storeFile, toBrowserUrl } from './files'
import { setSessionCategory } from './microphone'
import { reportRefusal } from './refusals'
import { isIphone } from './system'

/** The file name extensions of the sounds that the phone can't play. */
const unplayable = isIphone ? /\.(flac|ogg|ape|amr|wma|mp4|webm)$/ : /\.(aiff|caf)$/
/** The modes in which an iPhone plays sound and the app can't use the microphone meanwhile. */
const categories: Record<string, string> = {
  ambient: 'AVAudioSessionCategoryAmbient',
  soloambient: 'AVAudioSessionCategorySoloAmbient',
}

/** Plays sound with the browser's player. Its functions and events have the names of the phone's player. */
export class Player extends EventEmitter {
  audio = new Audio()
  constructor() {
    super()
    this.setSessionCategory('playback')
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
    if (src) this.audio.src = unplayable.test(src) ? 'data:,' : toBrowserUrl(src)
    Object.assign(this.audio, { loop: !!loop, autoplay: !!autoplay, volume: volume ?? 1 })
  }
  setSessionCategory(name: string) {
    setSessionCategory(categories[name.toLowerCase()] ?? 'AVAudioSessionCategoryPlayback')
  }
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

/**
 * Returns a recording in the format in which this phone would write it. Android can't write wav: the file gets the extension that the app
 * has requested, but contains amr.
 */
async function encode(sound: Blob, format: string, sampleRate: number) {
  if (format === 'aac' || !sound.size) return sound
  if (!isIphone) return new Blob([sampleRate === 16000 ? '#!AMR-WB\n' : '#!AMR\n', sound])
  const decoding = new OfflineAudioContext(1, 1, sampleRate).decodeAudioData(await sound.arrayBuffer())
  const decoded = await decoding.catch(() => undefined) // the browser can't decode a recording without any sound
  const samples = Int16Array.from(decoded?.getChannelData(0) ?? [], value => value * 32767)
  return new Blob([createWavFile([samples.buffer], sampleRate)], { type: 'audio/wav' })
}

interface RecorderStyles {
  filename: string
  format?: string
  samplerate?: string
}
let recording: Promise<MediaRecorder> | undefined
/** The phone's recorder. The app gets the path of the file through `done`, once the recording has stopped. */
export const recorder = {
  async record(
    { filename, format = isIphone ? 'wav' : 'amr', samplerate = '8000' }: RecorderStyles,
    done: (path: string) => void,
    failed: (reason: { code: number; message: string }) => void,
  ) {
    if (format !== 'aac' && !(isIphone && format === 'wav')) reportRefusal(`a recording as ${format}`)
    if (!['8000', '16000', '44100'].includes(samplerate))
      reportRefusal(`a recording with ${samplerate} samples a second`)
    if (recording) return failed(isIphone ? { code: 1, message: '参数错误' } : { code: 3, message: 'start failed.' })
    if (format === 'mp3' && !isIphone) return failed({ code: 3, message: '当前应用配置不支持mp3' })
    const start = async () => {
      const microphone = await navigator.mediaDevices.getUserMedia({ audio: true })
      const mediaRecorder = new MediaRecorder(microphone)
      mediaRecorder.ondataavailable = async ({ data }) => {
        microphone.getTracks().forEach(track => track.stop())
        done(storeFile(await encode(data, format, Number(samplerate)), `${filename}${Date.now()}.${format}`))
      }
      mediaRecorder.start()
      return mediaRecorder
    }
    recording = start()
    recording.catch(() => {
      recording = undefined
      failed(isIphone ? { code: 2, message: '未授权' } : { code: 3, message: 'No Permission' })
    })
  },
  stop() {
    void recording?.then(mediaRecorder => mediaRecorder.stop())
    recording = undefined
  },
}
