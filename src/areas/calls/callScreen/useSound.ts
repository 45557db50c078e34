import { env } from '@/env'
import { allowRecordingBesideSound } from '@/platform/sound'

/** Plays the sounds of the call screen, such as the one at the beginning of a recording. A new sound stops the one before. */
export function useCallSounds(isOnSpeaker: () => boolean) {
  let audio: UniApp.InnerAudioContext | undefined
  /** Playing a sound can switch the microphone off, and then the other party no longer hears the user. This keeps it on. */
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
