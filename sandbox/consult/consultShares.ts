// Sharing a card of consultation minutes with friends
import { sameId } from '@/utils/text/id'
import { randomUUID } from 'node:crypto'
import dayjs from 'dayjs'
import * as calls from '@/api/consult'
import { type SharedMinutesCard, getUUID, shareToFriend } from '@/api/orders/order'
import type { Account } from '../accounts'
import { answer, answerPage, requireFound, answerPublicly, Refusal } from '../answers'
import { personOf } from '../shopping/catalogue'
import { consultServiceItemOf } from './consult'
import {
  getMinutesLeft,
  minuteCardById,
  cardsHeldBy,
  createCard,
  minuteCards,
  cardNumberOf,
  type MinuteCard,
} from './consultCards'
import { formatLastUseTime, getNameAndPicture } from './consultHistory'
import { createSandboxData } from '../sandboxData'

const UNKNOWN = '咨询卡不存在'
/** The shared cards, by the keys in their links. A friend who opens such a link can use the card, too. */
const shares = createSandboxData(() => ({ keys: new Map<string, MinuteCard>() }))
const ownCard = (userId: unknown, cardNo: string) =>
  requireFound(
    cardsHeldBy(userId).find(card => !card.from && cardNumberOf(card) === cardNo),
    UNKNOWN,
  )
const sharesOf = (card: MinuteCard) => minuteCards.cards.filter(({ from }) => from === card)
const OWN_CARD = new Refusal(4002, '不能领取自己的咨询卡')

// --- the holder shares his card of minutes ---
answer(calls.consultCardShareSwitch, ({ cardNo, shareSwitch }, { user }) => {
  const card = ownCard(user.userId, cardNo)
  card.shared = shareSwitch
  if (!shareSwitch) minuteCards.cards = minuteCards.cards.filter(({ from }) => from !== card)
})
answerPage(calls.consultCardShareList, ({ cardNo }, { user }) =>
  sharesOf(ownCard(user.userId, cardNo)).map(one => {
    return { userId: one.holder, ...getNameAndPicture(one.holder), lastTimeTxt: formatLastUseTime(one) }
  }),
)
answer(calls.consultCardShareCancel, ({ cardNo, userId }, { user }) => {
  const card = ownCard(user.userId, cardNo)
  minuteCards.cards = minuteCards.cards.filter(({ from, holder }) => from !== card || !sameId(holder, userId))
})
answer(getUUID, (_, { user }) => {
  const id = randomUUID()
  minuteCards.issued.set(id, user.userId)
  return id
})
answer(calls.setShareParam, ({ cardNo, uuid, buyUserId }, { user }) => {
  const card = requireFound(sameId(buyUserId, user.userId) && ownCard(user.userId, cardNo), UNKNOWN)
  if (!minuteCards.issued.delete(uuid)) return new Refusal(4003, '分享已失效')
  const key = randomUUID()
  shares.keys.set(key, card)
  return key
})
answer(calls.shareConsultCard, () => '/files/yx/consult_cover.png')
answer(
  calls.shareConsultPlacard,
  ({ cardNo }, { user }) => `/files/papers/person${ownCard(user.userId, cardNo).professional}.png`,
)

// --- a friend accepts a shared card of minutes ---
answerPublicly(calls.consultCardShareInfo, ({ id }) => {
  const card = requireFound(minuteCardById(Number(id)), UNKNOWN)
  const owner = getNameAndPicture((card.from ?? card).holder)
  const service = consultServiceItemOf(personOf(card.professional)!)
  return { ...service, buyHeadImg: owner.headImg, buyUserName: owner.name, surplusTime: getMinutesLeft(card) }
})

function claimByKey(key: string, user: Account) {
  const card = requireFound(shares.keys.get(key), '分享不存在')
  if (!card.shared) return new Refusal(4005, '持卡人已关闭共享')
  if (sharesOf(card).some(({ holder }) => sameId(holder, user.userId))) return new Refusal(4003, '您已领取过该咨询卡')
  if (sameId(user.userId, card.holder)) return OWN_CARD
  createCard(user.userId, card.professional, card.left, { from: card })
}
/** Gives the user a shared card whose link contains all details of the card instead of a key. */
function claimByRecord(share: SharedMinutesCard, user: Account) {
  const card = ownCard(share.buyUserId, share.cardNo)
  if (sameId(user.userId, share.buyUserId)) return OWN_CARD
  if (!sameId(minuteCards.issued.get(share.uuid), share.buyUserId)) return new Refusal(4003, '该分享已被领取')
  const until = Number(share.expireDays) ? dayjs(share.shareDate).add(Number(share.expireDays), 'day') : undefined
  if (until?.isBefore(dayjs())) return new Refusal(4004, '该分享已过期')
  minuteCards.issued.delete(share.uuid)
  const granted = Number(share.consumeType) ? Math.min(Number(share.customTime), card.left) : card.left
  createCard(user.userId, card.professional, granted, { from: card, until: until?.format('YYYY-MM-DD') })
}
answer(shareToFriend, (share, { user }) =>
  'key' in share ? claimByKey(String(share.key), user) : claimByRecord(share, user),
)
