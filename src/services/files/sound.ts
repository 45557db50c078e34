import { reactive } from 'vue'
import { toast } from '@/utils/state/toast'

/** The sound that is playing, such as a voice message or a recording. Only one plays at a time. `at` is the position in seconds. */
export const playingSound = reactive({ src: '', at: 0 })

let player: UniApp.InnerAudioContext | undefined

function reset() {
  Object.assign(playingSound, { src: '', at: 0 })
}
function open() {
  const audio = uni.createInnerAudioContext()
  audio.onTimeUpdate(() => {
    playingSound.at = audio.currentTime
  })
  audio.onEnded(reset)
  audio.onError(() => {
    if (!playingSound.src) return
    reset()
    toast('播放失败，请重试')
  })
  return audio
}

export function stopSound() {
  if (!playingSound.src) return
  reset()
  player!.stop()
}
export function playSound(src: string) {
  stopSound()
  player ??= open()
  playingSound.src = src
  player.src = src
  player.play()
}
export const toggleSound = (src: string) => (playingSound.src === src ? stopSound() : playSound(src))
