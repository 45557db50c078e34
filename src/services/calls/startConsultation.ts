import {
  type NewCallBill,
  type CallInvitation,
  CallType,
  checkServiceBusy,
  createBilling,
  getRoomInfo,
  mobilePush,
  selectConsultServiceStatus,
  webrtcVideo,
  webrtcVoice,
} from '@/api/calls/call'
import { consultServiceInfo } from '@/api/card'
import { AnsweringHours } from '@/api/consult'
import { env } from '@/env'
import { announceRunningCall, isCallRunningInAnyWindow } from '@/platform/calls'
import { useCallStore } from '@/store/call'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { confirm } from '@/utils/pages/confirm'
import { rememberCurrentPage, whileHere } from '@/utils/pages/page'
import { accepted, inBackground } from '@/utils/calls/request'
import { reportChange } from '@/utils/calls/subjects'
import { storedUser } from '@/utils/calls/token'
import { sleep } from '@/utils/state/timing'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { sameId, type Id } from '@/utils/text/id'
import { reportCallEnd, reportUnconfirmedCallEnds } from './callEnd'
import { ANY_CALL, isCallScreenOpen, openCallScreen, startOneCall } from './callScreen'
import { cancelUnansweredCall } from './cancelUnansweredCall'
import { formatPrice } from '@/utils/text/money'

export interface Consultation {
  /** The professional's user id. */
  callee: Id
  /** The card that pays for the call. It contains minutes or, with `money`, an amount that can be spent on any professional. */
  card: { id: Id; cardNo: string; surplusTime: number; money?: boolean }
  /** The variant (SKU) of the professional's service under which the call is billed. */
  skuId: Id
  type: CallType
  /** When the professional takes calls: one of `AnsweringHours`. */
  businessStatus?: number
  /** Whether the bill is created before the professional's phone rings. Otherwise, the call screen creates it. */
  billFirst?: boolean
  /** The price per minute that the page has shown. It is only needed when the card contains an amount of money instead of minutes. */
  price?: number | string
  /** The professional's picture and name for the call screen. */
  face: { icon?: string; name?: string }
  /** Called when the consultation card has no minutes or money left, so that the page can offer to top it up. */
  refill?: () => void
}

/**
 * Returns the caller's name and picture for the professional's phone. If the caller offers consultations himself, they are the name and
 * picture of his own service.
 */
async function callerFace() {
  const { userId, realName, nickName, headImg } = storedUser()
  const answer = await consultServiceInfo({ userId: userId! }, inBackground).catch(ignoreFailure)
  const service = answer?.data?.itemVO
  return service?.userName
    ? { name: service.userName, icon: service.headImg }
    : { name: realName || nickName || '', icon: headImg || `${env.ALI_CLOUD.OSS.cardUrl}touristHeadImg.png` }
}

/** Returns why the phone call isn't possible, or undefined if it is. */
async function refusal({ callee, card, businessStatus, refill }: Consultation) {
  if (sameId(callee, storedUser().userId)) return '不能给自己发起音视频通话!'
  if (!(card.surplusTime > 0)) {
    refill?.()
    return card.money ? '剩余金额不足' : '剩余时间不足'
  }
  if (businessStatus === AnsweringHours.serviceTime) {
    const { data } = await selectConsultServiceStatus({ userId: callee })
    if (!data?.status) return '对方不在服务时间内'
  }
  const { code } = await checkServiceBusy({ serviceUserId: callee })
  if (code !== 200) return '对方正在通话中'
}

/** Asks the user to confirm the price, if the professional has raised it since the page was loaded. Returns whether the call may start. */
async function acceptsPrice({ callee, card, price }: Consultation) {
  if (!card.money) return true
  const offer = await whileHere(accepted(consultServiceInfo({ userId: callee })))
  const service = offer?.itemVO
  if (!service) throw new Error('对方暂未开通咨询服务')
  const { consultfeePrice: currentPrice, consultfeePricingMethod: unit } = service
  if (!(Number(currentPrice) > Number(price))) return true
  reportChange('products') // the page shows the old price
  return confirm({
    title: '确认咨询费',
    message: `咨询费已调整为${formatPrice(currentPrice)}/${unit}，页面显示为${formatPrice(price)}，是否继续咨询？`,
    confirmTxt: '继续咨询',
    cancelTxt: '暂不咨询',
  })
}

/**
 * Lets the professional's phone ring. Stops the ringing when the answer to the request is lost or the caller has left the page. Returns
 * whether the call goes on.
 */
async function ring(invitation: CallInvitation, type: CallType, isHere: () => boolean) {
  const { targetId } = invitation
  const answer = await (type === CallType.voice ? webrtcVoice : webrtcVideo)(invitation).catch((failure: unknown) => {
    void cancelUnansweredCall(targetId)
    throw failure
  })
  if (answer.code !== 200) throw answer
  if (isHere()) return true
  void cancelUnansweredCall(targetId)
  return false
}

async function start(consultation: Consultation) {
  const { callee, card, skuId, type, billFirst, face } = consultation
  const isHere = rememberCurrentPage()
  const call = useCallStore()
  // Reports the end of the user's earlier calls first. Until the platform knows it, the professional of such a call counts as busy.
  const ends = reportUnconfirmedCallEnds()
  if (ends.length)
    await whileHere(withLoadingCover(() => Promise.race([Promise.all(ends), sleep(8000)]), '上次通话结束中', false))
  const reason = await whileHere(refusal(consultation))
  if (reason) throw new Error(reason)
  if (!(await acceptsPrice(consultation))) return

  const [room, caller] = await withLoadingCover(
    () => Promise.all([getRoomInfo({ userId: callee }), callerFace()]),
    '正在发起音视频咨询',
  )
  if (room.code !== 200) throw room
  if (!isHere()) return
  const roomId = room.data
  const invitation = { targetId: callee, roomId, ...caller }
  const bill: NewCallBill = { cardNo: card.cardNo, cardId: card.id, skuId, type }

  let billingId: Id | undefined
  if (billFirst) billingId = await accepted(createBilling(bill))
  call.beginCall('calling', type, { userInfo: face })
  call.setInvited({ ...(sameId(call.invited.targetId, callee) && call.invited), targetId: callee })
  const ringResult = await ring(invitation, type, isHere).catch((failure: unknown) => failure)
  const isRefused = call.phase === 'none' // the professional has refused before the request was answered, and a toast has said so
  if (ringResult !== true || isRefused) {
    call.report('hangUp')
    if (billingId) void reportCallEnd('bill', billingId)
    if (typeof ringResult !== 'boolean') throw ringResult
    return
  }

  call.setRoomId(roomId)
  if (billingId) {
    call.setBillingId(billingId)
    call.setBillingIdBackup(billingId)
  } else {
    call.setCreatedBillingParams({ ...bill, roomId })
    mobilePush({ ...invitation, type, timestamp: Date.now() }, inBackground).catch(ignoreFailure)
  }
  await openCallScreen({ roomId, userId: storedUser().userId!, callUserId: callee })
}

/**
 * Calls a professional. The user's card with minutes or money pays for the call. When the call isn't possible, the user reads why, and a
 * bill that was already created is closed.
 */
export const startConsultation = (consultation: Consultation) =>
  startOneCall(async () => {
    if (useCallStore().isCall) throw new Error('请先接听或拒绝来电')
    // another app can open a page above the call screen
    if (isCallScreenOpen() && useCallStore().isRunning) throw new Error('您正在通话中')
    if (await isCallRunningInAnyWindow(ANY_CALL)) throw new Error('您正在另一个窗口中通话')
    const started = start(consultation)
    announceRunningCall(ANY_CALL, started.catch(ignoreFailure))
    await started
  })
