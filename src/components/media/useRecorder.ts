import { onUnmounted, reactive } from 'vue'
import { permitMicrophone, recordSound, type SoundOptions } from '@/platform/native'
import { tell } from '@/utils/state/toast'

interface Options extends Omit<SoundOptions, 'onStart'> {
  /** Milliseconds between two looks at the clock. */
  tick: number
  onStart: () => void
  onEnd: () => void
}

/** Records while the finger is down. Whatever ends the press ends the recording, also one that starts late. */
export function useRecorder(options: () => Options) {
  const voice = reactive({ path: '', seconds: 0, running: false })
  let press = 0
  let gone = false
  let clock: ReturnType<typeof setInterval> | undefined
  let stop = () => {}

  function started() {
    const { tick, seconds, onStart } = options()
    const begin = Date.now()
    voice.running = true
    uni.showLoading({ title: '录制中...' })
    clock = setInterval(() => {
      voice.seconds = Math.min((Date.now() - begin) / 1000, seconds)
    }, tick)
    onStart()
  }
  function ended() {
    clearInterval(clock)
    if (voice.running) uni.hideLoading()
    voice.running = false
  }

  async function start() {
    const mine = ++press
    Object.assign(voice, { path: '', seconds: 0 })
    try {
      if (!(await permitMicrophone())) throw new Error('未允许使用麦克风，请在设置中允许后重试')
      if (mine !== press) return
      let begun = false
      const onStart = () => {
        begun = mine === press
        if (begun) started()
      }
      const recording = recordSound({ ...options(), onStart })
      stop = recording.stop
      const path = await recording.file
      if (!begun || gone) return
      ended()
      voice.path = path
      options().onEnd()
    } catch (failure) {
      ended()
      tell(failure)
    }
  }
  /** The finger has left. */
  function release() {
    press++
    stop()
    stop = () => {}
    ended()
  }
  onUnmounted(() => {
    gone = true
    release()
  })
  return { voice, start, release }
}
