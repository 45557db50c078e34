import { reactive } from 'vue'
import { toast } from '@/utils/state/toast'

/** The one sound that plays in the app: a voice message, a recording. `at` in seconds. */
export const sound = reactive({ src: '', at: 0 })

let player: UniApp.InnerAudioContext | undefined

function ended() {
  Object.assign(sound, { src: '', at: 0 })
}
function open() {
  const audio = uni.createInnerAudioContext()
  audio.onTimeUpdate(() => {
    sound.at = audio.currentTime
  })
  audio.onEnded(ended)
  audio.onError(() => {
    if (!sound.src) return
    ended()
    toast('播放失败，请重试')
  })
  return audio
}

export function stopSound() {
  if (!sound.src) return
  ended()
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
