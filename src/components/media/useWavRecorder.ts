import { ref } from 'vue'
import { writeWavFile } from '@/platform/files'
import type { SoundOptions } from '@/platform/sound'
import { getMicrophoneProblem } from '@/utils/phone/microphone'
import { createWavFile } from '@/utils/files/wav'

/** The number of samples a second that `LiveRecorder` delivers. */
const SAMPLE_RATE = 16000

/**
 * Records wav files with the component `LiveRecorder`, for phones whose own recorder can't write wav. `recordWav` is used like
 * `recordSound`. The page contains a `LiveRecorder` with this `order`, whose events call the functions in `listeners`.
 */
export function useWavRecorder() {
  const order = ref<'' | 'on' | 'off'>('')
  let frames: ArrayBuffer[] = []
  const listeners = {
    started: () => {},
    frame: (frame: ArrayBuffer) => void frames.push(frame),
    stopped: () => {},
    failed: (_error: string) => {},
  }
  function recordWav({ seconds, onStart }: Pick<SoundOptions, 'seconds' | 'onStart'>) {
    frames = []
    const stop = () => {
      if (order.value === 'on') order.value = 'off'
    }
    const limit = setTimeout(stop, seconds * 1000)
    const file = new Promise<string>((resolve, reject) => {
      listeners.started = () => {
        listeners.started = () => {} // `LiveRecorder` reports a second start after the microphone was interrupted
        onStart()
      }
      listeners.stopped = () => resolve(writeWavFile(createWavFile(frames, SAMPLE_RATE)))
      listeners.failed = error => {
        order.value = ''
        reject(new Error(getMicrophoneProblem(error)))
      }
    })
    order.value = 'on'
    return { stop, file: file.finally(() => clearTimeout(limit)) }
  }
  return { order, listeners, recordWav }
}
