import { onUnmounted, reactive, watch } from 'vue'
import { downloadFile } from '@/utils/files/download'
import { toast } from '@/utils/state/useBusy'

/** The recording that plays: another one stops it. */
let playing: UniApp.InnerAudioContext | undefined

/** A recording with its position and length in seconds. It is fetched whole, so that one can jump in it at once; where that fails it plays from its address. */
export function useAudio(src: () => string | undefined) {
  const audio = uni.createInnerAudioContext()
  const state = reactive({ play: false, current: 0, max: 0 })
  let left = false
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
    audio.play()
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
  audio.onError(() => {
    if (state.play) toast('音频播放失败，请重试')
    state.play = false
  })

  watch(
    src,
    async path => {
      Object.assign(state, { play: false, current: 0, max: 0 })
      if (!path) return
      const name = path.split('/').pop()!.replace(/\?.*/, '')
      const local = await downloadFile({ path, name }).catch(() => path)
      if (!left && path === src()) audio.src = local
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
