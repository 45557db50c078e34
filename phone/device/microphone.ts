/** The microphone and camera of the phone. The web pages, the recorder, the camera and the call view use them. */
import { appEvents } from './events'
import { requestPermission } from './permissions'
import { isIphone } from './system'

const RECORDING = 'AVAudioSessionCategoryPlayAndRecord'
/** An iPhone has one audio session for the whole app. The session's category decides whether the app's microphone works. */
let sessionCategory = 'AVAudioSessionCategorySoloAmbient'
let isInBackground = false

/** The microphones that are open. `isNative` means that the app has opened it, not a web page. */
const microphones: { track: MediaStreamTrack; isNative: boolean }[] = []
/** The microphones that deliver silence at the moment, and whether the user had them switched on before. */
const silenced = new Map<MediaStreamTrack, boolean>()

/** Since Android 9, the microphone delivers silence while the app is in the background. */
const isSilent = (isNative: boolean) => (isIphone ? isNative && sessionCategory !== RECORDING : isInBackground)
function updateMicrophones() {
  for (const { track, isNative } of microphones) {
    if (isSilent(isNative) === silenced.has(track)) continue
    if (isSilent(isNative)) {
      silenced.set(track, track.enabled)
      track.enabled = false
    } else {
      track.enabled = silenced.get(track)!
      silenced.delete(track)
    }
  }
}
export function setSessionCategory(category: string) {
  sessionCategory = category
  updateMicrophones()
}
/** For tests: whether the app records what the user says. */
export function microphoneState() {
  const open = microphones.filter(({ track }) => track.readyState === 'live')
  if (!open.length) return 'closed'
  return open.some(({ track }) => silenced.has(track)) ? 'silent' : 'on'
}

const setInBackground = (value: boolean) => () => {
  isInBackground = value
  updateMicrophones()
}
appEvents.addEventListener('pause', setInBackground(true))
appEvents.addEventListener('resume', setInBackground(false))

/** Makes `getUserMedia` of a window behave as on a phone: it needs the user's permission, and the microphone can deliver silence. */
export function limitMedia({ navigator: { mediaDevices } }: Window, isNative = false) {
  if (!mediaDevices) return
  const open = mediaDevices.getUserMedia.bind(mediaDevices)
  mediaDevices.getUserMedia = async (wanted = {}) => {
    const isAllowed =
      (!wanted.video || (await requestPermission('camera'))) && (!wanted.audio || (await requestPermission('record')))
    if (!isAllowed) throw new DOMException('Permission denied', 'NotAllowedError')
    const stream = await open(wanted)
    if (wanted.audio && isNative) sessionCategory = RECORDING
    microphones.push(...stream.getAudioTracks().map(track => ({ track, isNative })))
    updateMicrophones()
    return stream
  }
}
limitMedia(window, true)

/** The classes of the iPhone's system that the app can use. */
export const iosClasses: Record<string, object> = {
  AVAudioSession: {
    sharedInstance: () => ({
      setCategorywithOptionserror: (category: string, _options: number, _error: null) => setSessionCategory(category),
    }),
  },
}
