// how friends come to use a card of minutes
import { sameId } from '@/utils/text/id'
import { randomUUID } from 'node:crypto'
import dayjs from 'dayjs'
import {
  consultCardShareCancel,
  consultCardShareInfo,
  consultCardShareList,
  consultCardShareSwitch,
  setShareParam,
  shareConsultCard,
  shareConsultPlacard,
} from '@/api/consult'
import { type SharedCardClaim, getUUID, shareToFriend } from '@/api/orders/order'
import type { Account } from '../accounts'
import { answer, answerPage, openAnswer, Refusal } from '../answers'
import { personOf } from '../shopping/catalogue'
import { serviceItem } from './consult'
import { balance, heldBy, issue, minutes, numberOf, type Card } from './consultCards'
import { lastUse, person } from './consultHistory'
import { world } from '../world'

/** The keys under which friends claim cards. */
const shares = world(() => ({ keys: new Map<string, Card>() }))
const ownCard = (userId: unknown, cardNo: string) =>
  heldBy(userId).find(card => !card.from && numberOf(card) === cardNo)
const usersOf = (card: Card) => minutes.cards.filter(({ from }) => from === card)
const UNKNOWN = new Refusal(4001, '咨询卡不存在')
const OWN = new Refusal(4002, '不能领取自己的咨询卡')

// --- the holder ---
answer(consultCardShareSwitch, ({ cardNo, shareSwitch }, { user }) => {
  const card = ownCard(user.userId, cardNo)
  if (!card) return UNKNOWN
  card.shared = shareSwitch
  if (!shareSwitch) minutes.cards = minutes.cards.filter(({ from }) => from !== card)
})
answerPage(consultCardShareList, ({ cardNo }, { user }) => {
  const card = ownCard(user.userId, cardNo)
  const users = card ? usersOf(card) : []
  return users.map(one => ({ userId: one.holder, ...person(one.holder), lastTimeTxt: lastUse(one) }))
})
answer(consultCardShareCancel, ({ cardNo, userId }, { user }) => {
  const card = ownCard(user.userId, cardNo)
  minutes.cards = minutes.cards.filter(({ from, holder }) => !card || from !== card || !sameId(holder, userId))
})
answer(getUUID, (_, { user }) => {
  const id = randomUUID()
  minutes.issued.set(id, user.userId)
  return id
})
answer(setShareParam, ({ cardNo, uuid, buyUserId }, { user }) => {
  const card = ownCard(user.userId, cardNo)
  if (!card || !sameId(buyUserId, user.userId)) return UNKNOWN
  if (!minutes.issued.delete(uuid)) return new Refusal(4003, '分享已失效')
  const key = randomUUID()
  shares.keys.set(key, card)
  return key
})
answer(shareConsultCard, () => '/files/yx/consult_cover.png')
answer(
  shareConsultPlacard,
  ({ cardNo }, { user }) => `/files/papers/person${ownCard(user.userId, cardNo)?.professional}.png`,
)

// --- the friend ---
openAnswer(consultCardShareInfo, ({ id }) => {
  const card = minutes.cards.find(card => sameId(card.id, id))
  if (!card) return UNKNOWN
  const owner = person((card.from ?? card).holder)
  const service = serviceItem(personOf(card.professional)!)
  return { ...service, buyHeadImg: owner.headImg, buyUserName: owner.name, surplusTime: balance(card) }
})

function claimByKey(key: string, user: Account) {
  const card = shares.keys.get(key)
  if (!card) return new Refusal(4001, '分享不存在')
  if (!card.shared) return new Refusal(4005, '持卡人已关闭共享')
  if (usersOf(card).some(({ holder }) => sameId(holder, user.userId))) return new Refusal(4003, '您已领取过该咨询卡')
  if (sameId(user.userId, card.holder)) return OWN
  issue(user.userId, card.professional, card.left, { from: card })
}
/** The record stands in the link itself. */
function claimByRecord(share: SharedCardClaim, user: Account) {
  const card = ownCard(share.buyUserId, share.cardNo)
  if (!card) return UNKNOWN
  if (sameId(user.userId, share.buyUserId)) return OWN
  if (!sameId(minutes.issued.get(share.uuid), share.buyUserId)) return new Refusal(4003, '该分享已被领取')
  const until = Number(share.expireDays) ? dayjs(share.shareDate).add(Number(share.expireDays), 'day') : undefined
  if (until?.isBefore(dayjs())) return new Refusal(4004, '该分享已过期')
  minutes.issued.delete(share.uuid)
  const granted = Number(share.consumeType) ? Math.min(Number(share.customTime), card.left) : card.left
  issue(user.userId, card.professional, granted, { from: card, until: until?.format('YYYY-MM-DD') })
}
answer(shareToFriend, (share, { user }) =>
  'key' in share ? claimByKey(String(share.key), user) : claimByRecord(share, user),
)
