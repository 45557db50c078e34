import { reactive } from 'vue'
import { toast } from '@/utils/state/toast'

/** The sound that is playing, such as a voice message or a recording. Only one plays at a time. `at` is the position in seconds. */
export const sound = reactive({ src: '', at: 0 })

let player: UniApp.InnerAudioContext | undefined

function reset() {
  Object.assign(sound, { src: '', at: 0 })
}
function open() {
  const audio = uni.createInnerAudioContext()
  audio.onTimeUpdate(() => {
    sound.at = audio.currentTime
  })
  audio.onEnded(reset)
  audio.onError(() => {
    if (!sound.src) return
    reset()
    toast('播放失败，请重试')
  })
  return audio
}

export function stopSound() {
  if (!sound.src) return
  reset()
  player!.stop()
}
export function playSound(src: string) {
  stopSound()
  player ??= open()
  sound.src = src
  player.src = src
  player.play()
}
export const toggleSound = (src: string) => (sound.src === src ? stopSound() : playSound(src))
