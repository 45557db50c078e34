import { watch } from 'vue'
import {
  agreeRecording,
  createCloudRecording,
  deleteCloudRecording,
  recording,
  refuseRecording,
} from '@/api/calls/call'
import { tellEnd } from '@/services/calls/callEnd'
import { useTrtcStore } from '@/store/call'
import { silent } from '@/utils/calls/request'
import { insist } from '@/utils/state/timing'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import type { Call } from './useCall'

/** Recording with the other side's consent. The cloud records the room, always by order of the side that pays. */
export function useRecording({ view, peer, isListed, isOver, sound }: Call, openMic: () => void) {
  const trtc = useTrtcStore()
  const { run } = useBusy()
  let TaskId = ''
  let failed: Promise<unknown> | undefined

  const recordClick = () =>
    run(async () => {
      if (!isListed()) return toast('对方没有在线无法发起录音!')
      if (trtc.isRecord) {
        if (!trtc.isMeStart) return toast('录音只能由发起者关闭!')
        const pays = !!trtc.billingId
        if (pays) trtc.setIsRecord(false)
        const heard = await tellEnd('recording', peer().targetId)
        if (pays || isOver()) return
        // only the side that pays can stop the recording in the cloud, and it has not heard of this
        return heard ? trtc.setIsRecord(false) : toast('录音未能关闭，请重试')
      }
      await failed // or the other side would take that for the end of this one
      trtc.setAsksToRecord(trtc.isFirstRecord) // the other side's consent may arrive before this request's answer
      const { code } = await recording(peer())
      if (code !== 200) trtc.setAsksToRecord(false)
      if (code !== 200 || isOver()) return
      trtc.setIsMeStart(true)
      if (trtc.isFirstRecord) return toast('已经向对方发起录音申请,只有第一次录音需要对方同意!')
      trtc.setIsRecord(true)
      openMic()
    })

  const consent = () =>
    run(async () => {
      const { code } = await agreeRecording(peer())
      if (code !== 200 || isOver()) return
      trtc.setShowRecordDialog(false)
      trtc.setIsRecord(true)
      trtc.setIsFirstRecord(false)
    })
  const refuse = () =>
    run(async () => {
      const { code } = await refuseRecording(peer())
      if (code === 200) trtc.setShowRecordDialog(false)
    })

  const deleteTask = (TaskId: string) =>
    void insist(async () => {
      const { code } = await deleteCloudRecording({ SdkAppId: Number(trtc.sdkAppID), TaskId }, silent)
      return code === 200
    })
  function closeRecord() {
    if (TaskId) deleteTask(TaskId)
    TaskId = ''
  }
  let latest = 0
  async function startRecord() {
    const mine = ++latest
    const answer = await createCloudRecording({
      UserId: `recorder_${trtc.billingId}`,
      RecordParams: { MaxIdleTime: 1800, RecordMode: 1 },
      RoomIdType: 1,
      SdkAppId: Number(trtc.sdkAppID),
      RoomId: trtc.roomId,
    }).catch(() => undefined)
    const wanted = mine === latest && trtc.isRecord && !isOver()
    if (answer?.code === 200 && answer.data) {
      if (!wanted) return deleteTask(answer.data) // switched off meanwhile
      TaskId = answer.data
      return openMic()
    }
    if (!wanted) return
    toast('录音失败')
    trtc.setIsRecord(false)
    failed = tellEnd('recording', peer().targetId) // the other side would go on showing that it is recorded
  }

  watch(
    () => trtc.isRecord,
    on => view.value?.setRecording(on),
  )
  // both may agree before the bill has its number
  watch(
    () => trtc.isRecord && !!trtc.billingId,
    on => (on ? void startRecord() : closeRecord()),
  )
  watch(
    () => trtc.showRecordDialog,
    asked => (asked ? sound.play('Initiate_record') : sound.silence()),
  )

  return { recordClick, consent, refuse, closeRecord }
}
