import { env } from '@/env'
import { allowRecordingBesideSound } from '@/platform/native'

/** The sounds of the call screen. A new sound stops the one that is playing. While a sound plays, the other side still hears the user. */
export function useCallSounds(isOnSpeaker: () => boolean) {
  let audio: UniApp.InnerAudioContext | undefined
  const keepMicrophone = () => allowRecordingBesideSound(isOnSpeaker())
  function silence() {
    if (!audio) return
    audio.stop()
    audio.destroy()
    audio = undefined
    keepMicrophone()
  }
  function play(name: 'chilling-time-200497' | 'time_Deficiency' | 'Initiate_record') {
    silence()
    audio = uni.createInnerAudioContext()
    audio.onPlay(keepMicrophone)
    audio.onEnded(keepMicrophone)
    audio.src = `${env.ALI_CLOUD.OSS.yxUrl}${name}.mp3`
    audio.play()
  }
  return { play, silence }
}
