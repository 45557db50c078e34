import { onUnmounted, reactive } from 'vue'
import { requestMicrophone } from '@/platform/permissions'
import { recordSound, type SoundOptions } from '@/platform/sound'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { tellUser } from '@/utils/state/toast'

interface Options extends Omit<SoundOptions, 'onStart'> {
  /** How often `voice.seconds` is updated, in ms. */
  tick: number
  onStart: () => void
  onEnd: () => void
}

/**
 * Records the user's voice while his finger presses a button. The recording ends when he lifts the finger. If the phone hasn't started to
 * record by then, it doesn't start any more.
 * @param record Starts a recording: `recordSound`, or the function of `useWavRecorder`.
 */
export function useRecorder(options: () => Options, record = recordSound) {
  const voice = reactive({ path: '', seconds: 0, running: false })
  const startPress = trackLatestRequest()
  let isUnmounted = false
  let clock: ReturnType<typeof setInterval> | undefined
  let stop = () => {}

  function started() {
    const { tick, seconds, onStart } = options()
    const startedAt = Date.now()
    voice.running = true
    uni.showLoading({ title: '录制中...' })
    clock = setInterval(() => {
      voice.seconds = Math.min((Date.now() - startedAt) / 1000, seconds)
    }, tick)
    onStart()
  }
  function ended() {
    clearInterval(clock)
    if (voice.running) uni.hideLoading()
    voice.running = false
  }

  async function start() {
    const isPressed = startPress()
    Object.assign(voice, { path: '', seconds: 0 })
    try {
      if (!(await requestMicrophone())) throw new Error('未允许使用麦克风，请在设置中允许后重试')
      if (!isPressed()) return
      let hasStarted = false
      const onStart = () => {
        hasStarted = isPressed()
        if (hasStarted) started()
      }
      const recording = record({ ...options(), onStart })
      stop = recording.stop
      const path = await recording.file
      if (!hasStarted || isUnmounted) return
      ended()
      voice.path = path
      options().onEnd()
    } catch (failure) {
      ended()
      tellUser(failure)
    }
  }
  /** To be called when the user's finger has left the record button. */
  function release() {
    startPress() // `isPressed()` in `start` now returns false, so a recording that the phone hasn't started yet never starts
    stop()
    stop = () => {}
    ended()
  }
  onUnmounted(() => {
    isUnmounted = true
    release()
  })
  return { voice, start, release }
}
