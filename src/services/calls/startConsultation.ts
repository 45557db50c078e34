import {
  type BillOpening,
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
import { useTrtcStore } from '@/store/call'
import { confirm } from '@/utils/pages/confirm'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'
import { silent } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { sleep } from '@/utils/state/timing'
import { covered } from '@/utils/state/loadingCover'
import { letBegin } from '@/services/pages/mayBegin'
import { sameId, type Id } from '@/utils/text/id'
import { tellEnd, tellLeftEnds } from './callEnd'
import { consult } from './consulting'
import { takeBack } from './takeBack'
import { money } from '@/utils/text/text'

export interface Consultation {
  /** The professional's user id. */
  callee: Id
  /** What pays for the call: minutes, or with `money` an amount that any professional takes. */
  card: { id: Id; cardNo: string; surplusTime: number; money?: boolean }
  /** The call is billed under it. */
  skuId: Id
  type: CallType
  /** Of the professional, one of `AnsweringHours`. */
  businessStatus?: number
  /** The bill is opened before it rings; otherwise the call screen opens it. */
  billFirst?: boolean
  /** What the page says that he asks for a minute, where money pays. */
  price?: number | string
  /** The professional as the call screen shows him. */
  face: { icon?: string; name?: string }
  /** Offers to fill an empty card, once that has kept the call from going out. */
  refill?: () => void
}

/** The caller as the professional's phone shows him: under the name of his own service, if he has one. */
async function ownFace() {
  const { userId, realName, nickName, headImg } = storedUser()
  const answer = await consultServiceInfo({ userId: userId! }, silent).catch(() => undefined)
  const service = answer?.data?.itemVO
  return service?.userName
    ? { name: service.userName, icon: service.headImg }
    : { name: realName || nickName || '', icon: headImg || `${env.ALI_CLOUD.OSS.cardUrl}touristHeadImg.png` }
}

/** Why the call cannot go ahead, if so. */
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

/** He may have raised his price since the page was read. */
async function agrees({ callee, card, price }: Consultation) {
  if (!card.money) return true
  const answer = await consultServiceInfo({ userId: callee })
  if (answer.code !== 200) throw answer
  const service = answer.data?.itemVO
  if (!service) throw '对方暂未开通咨询服务'
  const { consultfeePrice: now, consultfeePricingMethod: unit } = service
  if (!(Number(now) > Number(price))) return true
  return confirm({
    title: '确认咨询费',
    message: `咨询费已调整为￥${money(now)}/${unit}，页面显示为￥${money(price)}，是否继续咨询？`,
    confirmTxt: '继续咨询',
    cancelTxt: '暂不咨询',
  })
}

/** Rings, and takes it back when the answer is lost or the caller has gone elsewhere meanwhile. */
async function ring(invitation: CallInvitation, type: CallType, isHere: () => boolean) {
  const { targetId } = invitation
  useTrtcStore().setInvited({ targetId })
  const answer = await (type === CallType.voice ? webrtcVoice : webrtcVideo)(invitation).catch((failure: unknown) => {
    void takeBack(targetId)
    throw failure
  })
  if (answer.code !== 200) throw answer
  if (isHere()) return true
  void takeBack(targetId)
  return false
}

async function start(consultation: Consultation) {
  const { callee, card, skuId, type, billFirst, face } = consultation
  const isHere = stillHere()
  const trtc = useTrtcStore()
  trtc.forgetBilling() // what an earlier attempt left must not be billed
  trtc.setInvited({}) // the former callee has no say in this call
  // he is busy until he has heard of the end of the call before, and for the second in which his screen says so
  const ends = tellLeftEnds()
  if (ends.length) {
    const told = Promise.all(ends).then(() => sleep(1500))
    await covered(() => Promise.race([told, sleep(8000)]), '上次通话结束中', false)
    if (!isHere()) return
  }
  const reason = await refusal(consultation)
  if (reason) throw reason
  if (!(await agrees(consultation))) return

  const [room, caller] = await covered(
    () => Promise.all([getRoomInfo({ userId: callee }), ownFace()]),
    '正在发起音视频咨询',
  )
  if (room.code !== 200) throw room
  if (!isHere()) return
  const roomId = room.data
  const invitation = { targetId: callee, roomId, ...caller }
  const bill: BillOpening = { cardNo: card.cardNo, cardId: card.id, skuId, type }

  let billingId: Id | undefined
  if (billFirst) {
    const answer = await createBilling(bill)
    if (answer.code !== 200) throw answer
    billingId = answer.data
  }
  const rings = await ring(invitation, type, isHere).catch((failure: unknown) => failure)
  const isRefused = trtc.isOver // the callee was faster than the answer to the request; a toast has said so
  if (rings !== true || isRefused) {
    if (billingId) void tellEnd('bill', billingId)
    if (typeof rings !== 'boolean') throw rings
    return
  }

  trtc.setRoomId(roomId)
  trtc.setType(type)
  trtc.setCallInfo({ userInfo: face })
  if (billingId) {
    trtc.setBillingId(billingId)
    trtc.setBillingIdBackup(billingId)
  } else {
    trtc.setCreatedBillingParams({ ...bill, roomId })
    mobilePush({ ...invitation, type, timestamp: Date.now() }, silent).catch(() => {})
  }
  const query = { roomId, userId: storedUser().userId!, callUserId: callee }
  const url = pageUrl('/pages_video/video-call/video-call', query)
  letBegin(url)
  await openPage(url)
}

/** Calls a professional and pays with a card. Whatever keeps the call from going out is told, and leaves no bill. */
export const startConsultation = (consultation: Consultation) => consult(() => start(consultation))
