import { billing, createBilling, getThrough } from '@/api/calls/call'
import { noteCall, tellEnd } from '@/services/calls/callEnd'
import { useTrtcStore } from '@/store/call'
import { silent, withToast } from '@/utils/calls/request'
import { untilAnswered } from '@/utils/state/timing'
import { reasonOf } from '@/utils/text/text'
import type { Call } from './useCall'

/** What the platform answers to a step when the card will soon be empty. The call goes on. */
const RUNS_OUT_SOON = 1006

/** The bill of the side that pays: opened when its room is entered, running from the answer on. */
export function useBill({ peer, isListed, isOver, ended, fail, sound }: Call) {
  const trtc = useTrtcStore()
  let connected = false
  let isPlay = true
  let timer: ReturnType<typeof setInterval> | undefined

  /** Some consultation pages leave the opening to this screen; others have done it before they rang. */
  async function createdOrder() {
    if (!trtc.createdBillingParams) return
    const { code, data, message } = await createBilling(trtc.createdBillingParams).catch(failure => ({
      code: 0,
      data: reasonOf(failure),
      message: '',
    }))
    if (code !== 200) return fail(String(data || message))
    if (isOver()) return void tellEnd('bill', data)
    trtc.setBillingId(data)
    trtc.setBillingIdBackup(data)
    if (trtc.isAnswer) await through()
    else sound.play('chilling-time-200497')
  }

  /** The other side has accepted; the bill may come before that or after. */
  async function through() {
    if (connected || !trtc.isAnswer || !trtc.billingId) return
    connected = true
    sound.silence()
    noteCall(peer().targetId, ended, trtc.billingId)
    if (await connect(trtc.billingId)) timer = setInterval(() => void step(), 10000)
  }
  /** Tells the platform that both talk. Only a refusal leaves the call without billed steps. */
  async function connect(billingId: string | number) {
    const answer = await untilAnswered(
      () => getThrough({ billingId }, silent),
      () => !isOver(),
    )
    return answer?.code === 200 && !isOver()
  }

  async function step() {
    if (!isListed()) return // nobody pays for an empty room
    const answer = await billing({ billingId: trtc.billingId }, withToast).catch(() => undefined)
    if (!answer || answer.code === 200 || isOver()) return
    if (answer.code !== RUNS_OUT_SOON) return fail(reasonOf(answer))
    if (isPlay) sound.play('time_Deficiency')
    isPlay = false
  }

  const stopBilling = () => clearInterval(timer)

  return { createdOrder, through, stopBilling }
}
