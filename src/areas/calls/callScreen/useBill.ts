import { watch } from 'vue'
import { billing, createBilling, getThrough } from '@/api/calls/call'
import { rememberRunningCall, reportCallEnd } from '@/services/calls/callEnd'
import { useCallStore } from '@/store/call'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground, withToast, type ApiResponse } from '@/utils/calls/request'
import { repeatUntilAnswered } from '@/utils/state/timing'
import type { Id } from '@/utils/text/id'
import { getFailureReason } from '@/utils/text/refusals'
import type { PhoneCall } from './useCall'

/** The code that the platform returns when the consultation card that pays for the call is nearly empty. The call goes on. */
const RUNS_OUT_SOON = 1006
const LOGIN_EXPIRED = '登录已过期，通话结束'

/**
 * The bill of a phone call, on the phone of the side that pays. The bill is created when the user enters the call's room, and counts from
 * the moment when the other side answers.
 */
export function useCallBill({ peer, isListed, isOver, ended, fail, sound }: PhoneCall) {
  const call = useCallStore()
  let canWarn = true
  let timer: ReturnType<typeof setInterval> | undefined

  /** Creates the bill, unless the page that has started the phone call has done so already. */
  async function createdOrder() {
    if (!call.createdBillingParams) return
    const { code, data, message } = await createBilling(call.createdBillingParams).catch(failure => ({
      code: 0,
      data: getFailureReason(failure),
      message: '',
    }))
    if (code !== 200) return fail(String(data || message))
    if (isOver()) return void reportCallEnd('bill', data)
    call.setBillingId(data)
    call.setBillingIdBackup(data)
    if (!call.isAnswer) sound.play('chilling-time-200497')
  }

  async function startBilling(billingId: Id) {
    sound.silence()
    rememberRunningCall(peer().targetId, ended, billingId)
    if (await connect(billingId)) timer = setInterval(() => void billStep(), 10000)
  }
  /** Starts the billing as soon as the other side has accepted the phone call and the bill exists, whichever comes last. */
  const billWhenAnswered = () =>
    watch(
      () => call.isAnswer && call.billingId,
      billingId => billingId && void startBilling(billingId),
      { immediate: true },
    )
  /**
   * Tells the platform that both sides are talking. Returns false if the platform refuses or the phone call has ended: then the call isn't
   * billed.
   */
  async function connect(billingId: Id) {
    const answer = await repeatUntilAnswered(
      () => getThrough({ billingId }, inBackground),
      () => !isOver(),
    )
    if (answer?.code === 401) fail(LOGIN_EXPIRED)
    return answer?.code === 200 && !isOver()
  }

  async function billStep() {
    if (!isListed()) return // the other person isn't in the room, so the call must not be billed
    const answer = await billing({ billingId: call.billingId }, { ...withToast, ...inBackground }).catch(
      (failure: ApiResponse) => (failure.code === 401 ? fail(LOGIN_EXPIRED) : ignoreFailure(failure)),
    )
    if (!answer || answer.code === 200 || isOver()) return
    if (answer.code !== RUNS_OUT_SOON) return fail(getFailureReason(answer))
    if (canWarn) sound.play('time_Deficiency')
    canWarn = false
  }

  const stopBilling = () => clearInterval(timer)

  return { createdOrder, billWhenAnswered, stopBilling }
}
