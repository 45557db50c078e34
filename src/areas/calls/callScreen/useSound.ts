import { env } from '@/env'

/** The sounds of the call screen. A new sound stops the one that is playing. */
export function useCallSounds() {
  let audio: UniApp.InnerAudioContext | undefined
  function silence() {
    audio?.stop()
    audio?.destroy()
    audio = undefined
  }
  function play(name: 'chilling-time-200497' | 'time_Deficiency' | 'Initiate_record') {
    silence()
    audio = uni.createInnerAudioContext()
    audio.src = `${env.ALI_CLOUD.OSS.yxUrl}${name}.mp3`
    audio.play()
  }
  return { play, silence }
}
