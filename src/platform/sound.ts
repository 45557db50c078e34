import { isIos } from './system'
// #ifdef H5
import * as web from './sound.web'
// #endif

export interface SoundOptions {
  /** The longest duration in seconds. After that, the recording stops by itself. */
  seconds: number
  sampleRate: number
  format: 'aac' | 'wav'
  onStart: () => void
}
/**
 * Whether `recordSound` can write wav. Android writes amr into a file whose name ends in .wav, and a browser has a format of its own. If
 * this is false, use `useWavRecorder`.
 */
export function canRecordWav() {
  // #ifdef H5
  return false
  // #endif
  // #ifndef H5
  return isIos()
  // #endif
}
/** Records sound until `stop` is called. `file` resolves with the path of the recording. A browser ignores `format`. */
export function recordSound(options: SoundOptions): { stop: () => void; file: Promise<string> } {
  // #ifdef H5
  return web.recordSound(options)
  // #endif
  // #ifndef H5
  const { seconds, sampleRate, format, onStart } = options
  const recorder = uni.getRecorderManager()
  const file = new Promise<string>((resolve, reject) => {
    recorder.onStart(onStart)
    recorder.onStop(({ tempFilePath }: { tempFilePath: string }) => resolve(tempFilePath))
    recorder.onError(() => reject(new Error('录音失败，请重试'))) // the runtime gives no reason
  })
  recorder.start({ duration: seconds * 1000, sampleRate, format })
  return { file, stop: () => recorder.stop() }
  // #endif
}

/** Whether the microphone delivers silence while the app is in the background, as it does since Android 9. */
export function isMicrophoneOffInBackground() {
  // #ifdef H5
  return false
  // #endif
  // #ifndef H5
  return !isIos()
  // #endif
}

/**
 * Lets the app use the microphone again after it has begun to play a sound. On an iPhone, the runtime's player switches the whole app to
 * playing only, so that nobody would hear the user of a phone call. A failure is only written to the console, because the call must go on.
 */
export function allowRecordingBesideSound(isOnSpeaker: boolean) {
  // #ifndef H5
  if (!isIos()) return
  const [allowBluetooth, defaultToSpeaker] = [4, 8]
  const options = allowBluetooth + (isOnSpeaker ? defaultToSpeaker : 0)
  try {
    plus.ios
      .importClass('AVAudioSession')
      .sharedInstance()
      .setCategorywithOptionserror('AVAudioSessionCategoryPlayAndRecord', options, null)
  } catch (failure) {
    console.error('The microphone may be off:', failure)
  }
  // #endif
}
