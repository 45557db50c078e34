import { onUnmounted, reactive, watch } from 'vue'
import { downloadFile } from '@/utils/files/download'
import { toast } from '@/utils/state/toast'

/** The recording that plays: another one stops it. */
let playing: UniApp.InnerAudioContext | undefined

/** A recording with its position and length in seconds. It is fetched whole, so that one can jump in it at once; where that fails it plays from its address. */
export function useAudio(src: () => string | undefined) {
  const audio = uni.createInnerAudioContext()
  const state = reactive({ play: false, current: 0, max: 0 })
  let left = false
  /** Its file could not be read: the next tap fetches it again. */
  let failed = false
  let checks: ReturnType<typeof setTimeout> | undefined

  /** Some phones know the length only a while after they can play. */
  function readLength(tries = 10) {
    clearTimeout(checks)
    if (Number.isFinite(audio.duration)) state.max = audio.duration
    if (!state.max && tries) checks = setTimeout(readLength, 1000, tries - 1)
  }
  function pauseAudio() {
    state.play = false
    audio.pause()
  }
  function playAudio() {
    if (left) return
    if (playing !== audio) playing?.pause()
    playing = audio
    state.play = true
    if (failed) void fetchSound()
    else audio.play()
  }
  function stopAudio() {
    Object.assign(state, { play: false, current: 0 })
    audio.stop()
  }

  audio.onCanplay(() => readLength())
  audio.onTimeUpdate(() => {
    if (!state.max) readLength(0)
    if (state.play) state.current = audio.currentTime
  })
  audio.onPause(() => {
    state.play = false
  })
  audio.onEnded(stopAudio)
  function fail() {
    failed = true
    if (state.play) toast('音频播放失败，请重试')
    state.play = false
  }
  audio.onError(fail)

  async function fetchSound() {
    const path = src()
    if (!path) return
    const name = path.split('/').pop()!.replace(/\?.*/, '')
    // a phone does not read the same address twice
    const local = await downloadFile({ path, name }).catch(() => (failed ? '' : path))
    if (left || path !== src()) return
    if (!local) return fail()
    failed = false
    audio.src = local
    if (state.play) audio.play() // the tap came first
  }
  watch(
    src,
    () => {
      Object.assign(state, { play: false, current: 0, max: 0 })
      failed = false
      void fetchSound()
    },
    { immediate: true },
  )
  onUnmounted(() => {
    left = true
    clearTimeout(checks)
    if (playing === audio) playing = undefined
    audio.stop()
    audio.destroy()
  })
  return {
    state,
    playAudio,
    pauseAudio,
    stopAudio,
    seek(seconds: number) {
      state.current = seconds
      audio.seek(seconds)
    },
  }
}
