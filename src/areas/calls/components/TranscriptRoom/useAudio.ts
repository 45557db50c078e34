import { onUnmounted, reactive, watch } from 'vue'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { downloadFile } from '@/utils/files/download'
import { toast } from '@/utils/state/toast'

/** The recording that is playing. Playing another one pauses it. */
let playing: UniApp.InnerAudioContext | undefined

/**
 * Plays a recording. `state` has its position and length in seconds. The file is downloaded first, so that the user can jump to any
 * position; if the download fails, it is played from its web address.
 */
export function useAudio(src: () => string | undefined) {
  const audio = uni.createInnerAudioContext()
  const state = reactive({ play: false, current: 0, max: 0 })
  let hasLeft = false
  /** Whether the sound file couldn't be played. Then the next tap downloads the file again. */
  let hasFailed = false
  let lengthTimer: ReturnType<typeof setTimeout> | undefined

  /** Reads the length of the recording. Some phones only know it some seconds after the file is ready, so this tries several times. */
  function readLength(tries = 10) {
    clearTimeout(lengthTimer)
    if (Number.isFinite(audio.duration)) state.max = audio.duration
    if (!state.max && tries) lengthTimer = setTimeout(readLength, 1000, tries - 1)
  }
  function pauseAudio() {
    state.play = false
    audio.pause()
  }
  function playAudio() {
    if (hasLeft) return
    if (playing !== audio) playing?.pause()
    playing = audio
    state.play = true
    if (hasFailed) void fetchSound()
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
  function onFailure() {
    hasFailed = true
    if (state.play) toast('音频播放失败，请重试')
    state.play = false
  }
  audio.onError(onFailure)

  async function fetchSound() {
    const path = src()
    if (!path) return
    const name = path.split('/').pop()!.replace(/\?.*/, '')
    // after a failure, the web address isn't tried again, because a phone doesn't load the same address twice
    const local = (await downloadFile({ path, name }).catch(ignoreFailure)) ?? (hasFailed ? '' : path)
    if (hasLeft || path !== src()) return
    if (!local) return onFailure()
    hasFailed = false
    audio.src = local
    if (state.play) audio.play() // the user has tapped "play" before the sound file was downloaded
  }
  watch(
    src,
    () => {
      Object.assign(state, { play: false, current: 0, max: 0 })
      hasFailed = false
      void fetchSound()
    },
    { immediate: true },
  )
  onUnmounted(() => {
    hasLeft = true
    clearTimeout(lengthTimer)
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
