import { watch } from 'vue'
import {
  agreeRecording,
  createCloudRecording,
  deleteCloudRecording,
  recording,
  refuseRecording,
} from '@/api/calls/call'
import { reportCallEnd } from '@/services/calls/callEnd'
import { useCallStore } from '@/store/call'
import { inBackground } from '@/utils/calls/request'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { tryThreeTimes } from '@/utils/state/timing'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { getFailureReason } from '@/utils/text/refusals'
import type { PhoneCall } from './useCall'

/**
 * Records the phone call in the cloud, with the consent of the other side. Only the phone of the side that pays can start and stop the
 * cloud's recording.
 */
export function useRecording({ view, peer, isListed, isOver, sound }: PhoneCall, openMic: () => void) {
  const call = useCallStore()
  const { run } = useBusy()
  let TaskId = ''
  let failureSignal: Promise<unknown> | undefined

  const recordClick = () =>
    run(async () => {
      if (!isListed()) return toast('对方没有在线无法发起录音!')
      if (call.isRecord) {
        if (!call.isMeStart) return toast('录音只能由发起者关闭!')
        const isPaying = !!call.billingId
        if (isPaying) call.setIsRecord(false)
        const isDelivered = await reportCallEnd('recording', peer().targetId)
        if (isPaying || isOver()) return
        // only the phone of the side that pays can stop the cloud's recording, so this phone shows it as stopped only if that phone has
        // received the signal
        return isDelivered ? call.setIsRecord(false) : toast('录音未能关闭，请重试')
      }
      // The other phone must first get the signal that the previous recording has failed. Otherwise it would think that the new one has
      // failed.
      await failureSignal
      call.setAsksToRecord(call.isFirstRecord) // set before the request to record, because the other side's consent can arrive before the answer to that request
      const { code } = await recording(peer())
      if (code !== 200) call.setAsksToRecord(false)
      if (code !== 200 || isOver()) return
      call.setIsMeStart(true)
      if (call.isFirstRecord) return toast('已经向对方发起录音申请,只有第一次录音需要对方同意!')
      call.setIsRecord(true)
      openMic()
    })

  const consent = () =>
    run(async () => {
      const { code } = await agreeRecording(peer())
      if (code !== 200 || isOver()) return
      call.setShowRecordDialog(false)
      call.setIsRecord(true)
      call.setIsFirstRecord(false)
    })
  const refuse = () =>
    run(async () => {
      const { code } = await refuseRecording(peer())
      if (code === 200) call.setShowRecordDialog(false)
    })

  const deleteTask = (TaskId: string) =>
    void tryThreeTimes(async () => {
      const { code } = await deleteCloudRecording({ SdkAppId: Number(call.sdkAppID), TaskId }, inBackground)
      return code === 200
    })
  function closeRecord() {
    if (TaskId) deleteTask(TaskId)
    TaskId = ''
  }
  const startRequest = trackLatestRequest()
  async function startRecord() {
    const isLatest = startRequest()
    const answer = await createCloudRecording({
      UserId: `recorder_${call.billingId}`,
      RecordParams: { MaxIdleTime: 1800, RecordMode: 1 },
      RoomIdType: 1,
      SdkAppId: Number(call.sdkAppID),
      RoomId: call.roomId,
    }).catch(failure => failure)
    const isWanted = isLatest() && call.isRecord && !isOver()
    if (answer.code === 200 && answer.data) {
      if (!isWanted) return deleteTask(answer.data) // the user has switched the recording off while it was starting
      TaskId = answer.data
      return openMic()
    }
    if (!isWanted) return
    if (getFailureReason(answer)) toast('录音失败')
    call.setIsRecord(false)
    failureSignal = reportCallEnd('recording', peer().targetId) // without this signal, the other side would still show that the phone call is being recorded
  }

  watch(
    () => call.isRecord,
    isRecording => view.value?.setRecording(isRecording),
  )
  // The recording also needs the id of the bill, which can arrive after the other side has agreed. So it starts when both are there.
  watch(
    () => call.isRecord && !!call.billingId,
    isRecordable => (isRecordable ? void startRecord() : closeRecord()),
  )
  watch(
    () => call.showRecordDialog,
    isAsked => (isAsked ? sound.play('Initiate_record') : sound.silence()),
  )

  return { recordClick, consent, refuse, closeRecord }
}
