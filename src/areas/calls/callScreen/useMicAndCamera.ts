import type { Ref } from 'vue'
import type { CallView } from '@/platform/callView'
import { isIos } from '@/platform/system'
import { useCallStore } from '@/store/call'
import { toast } from '@/utils/state/toast'

const ALL_ON = { enableCamera: true, enableMic: true, isFrontCamera: true, isEarpiece: true }

/** The user's own microphone, camera and loudspeaker. He can't switch off microphone and camera at the same time. */
export function useMicAndCamera(view: Ref<CallView | undefined>, isListed: () => boolean) {
  const call = useCallStore()
  const pusher = { ...ALL_ON }

  function pusherAudioHandler() {
    if (call.isRecord && pusher.enableMic) return toast('录音时不能关闭麦克风')
    if (!pusher.enableCamera) return toast('麦克风与摄像头不能同时关闭')
    pusher.enableMic = !pusher.enableMic
    view.value?.muteAudio(pusher.enableMic)
  }
  function pusherCameraHandler() {
    if (pusher.enableCamera && !isListed()) return toast('通话双方不能同时关闭摄像头!')
    if (!pusher.enableMic) return toast('麦克风与摄像头不能同时关闭')
    pusher.enableCamera = !pusher.enableCamera
    view.value?.muteVideo(pusher.enableCamera)
  }
  function pusherSwitchCamera() {
    pusher.isFrontCamera = !pusher.isFrontCamera
    view.value?.switchCamera(pusher.isFrontCamera)
  }
  /** Whether the loudspeaker is on. The runtime's option `isEarpiece` means the opposite on Android and on the iPhone. */
  const isOnSpeaker = () => pusher.isEarpiece === isIos()
  function soundModeChange() {
    if (!isListed()) return
    pusher.isEarpiece = !pusher.isEarpiece
    view.value?.audioRoute(pusher.isEarpiece)
    toast(isOnSpeaker() ? '扬声器播放' : '听筒播放')
  }
  /** Switches the microphone on, because a recording of the phone call needs it. */
  function openMic() {
    pusher.enableMic = true
    view.value?.muteAudio(true)
  }
  const resetPusher = () => void Object.assign(pusher, ALL_ON)

  return {
    isOnSpeaker,
    resetPusher,
    openMic,
    pusherAudioHandler,
    pusherCameraHandler,
    pusherSwitchCamera,
    soundModeChange,
  }
}
