// inviting others: friends who help, and the shops that they open
import dayjs from 'dayjs'
import * as fundsCalls from '@/api/funds'
import * as commissionsCalls from '@/api/partners/commissions'
import { myAppInvitationCode } from '@/api/partners/programme'
import { sameId, type Id } from '@/utils/text/id'
import { portraitOf, type Account } from '../accounts'
import { answer, answerPage, need, openAnswer } from '../answers'
import { ago, now } from '../clock'
import { EDITIONS, faceOf } from '../shopping/catalogue'
import { fen, give, packet } from '../shopping/products'
import { world } from '../world'
import { commissionsOf, fileWithdrawal, FREE, INDIRECT, SHOPS, takeFrom, total } from './commissions'
import { ownerOf, personOf } from './members'
import { shopsIn } from './statistics'

/** Each activity lasts until the month ends. */
function left() {
  const minutes = dayjs().endOf('month').diff(dayjs(), 'minute')
  return { day: Math.floor(minutes / 1440), hour: Math.floor(minutes / 60) % 24, minutes: minutes % 60 }
}
const stages = Object.entries({ 3: 5, 10: 20, 30: 100 }).map(([number, amount]) => ({ number: Number(number), amount }))
interface Help {
  /** Who is helped, and by whom. */
  host: Id
  id: Id
  createTime: string
}
const past = (host: Id, ...friends: Id[]): Help[] =>
  friends.map((id, place) => ({ host, id, createTime: ago(place * 2 + 1) }))
const helpers = world<{ rows: Help[] }>(() => ({
  rows: [...past(1002, 1101), ...past(1005, 1101, 1102, 1103, 1104, 1105, 1106, 1201, 1202, 1203, 1204, 1205)],
}))
const helpersOf = ({ userId }: Account) => helpers.rows.filter(({ host }) => sameId(host, userId))
openAnswer(fundsCalls.getActivityRedPacketConfigData, (_, { user }) => {
  const friends = helpersOf(user)
  return {
    ...left(),
    phase: stages.find(({ number }) => number > friends.length)?.number ?? 0,
    number: friends.length,
    redPackets: stages,
    headImg: friends.map(({ id }) => portraitOf(id)),
  }
})

const about = (code: string, helper: Account) => {
  const host = need(ownerOf(code), '邀请码无效')
  const { nickName, headImg } = host
  const help = host === helper || helpersOf(host).some(({ id }) => sameId(id, helper.userId)) // nobody helps himself
  return { ...left(), nickName, headImg, help }
}
answer(fundsCalls.userActivityHelp, ({ code }, { user }) => about(code, user))
answer(fundsCalls.checkoutActivityAssist, ({ code }, { user }) => {
  const before = about(code, user)
  if (!before.help) {
    const host = ownerOf(code)!
    helpers.rows.unshift({ host: host.userId, id: user.userId, createTime: now() })
    give(user.userId, packet(200 + helpers.rows.length, 2, 20, '好友助力红包'))
    const stage = stages.find(({ number }) => number === helpersOf(host).length)
    if (stage) give(host.userId, packet(80 + stage.amount, stage.amount, 20, '邀请好友红包'))
  }
  return before
})
const friend = ({ id, createTime }: Help) => {
  const { nickName: name, headImg } = faceOf(id)
  return { id, name, headImg, createTime }
}
answerPage(commissionsCalls.getActivityAssistDetail, (_, { user }) => helpersOf(user).map(friend))
/** What friends' help has brought, with the last one of each stage; for opened shops there are commissions instead. */
const wonBy = (user: Account) =>
  stages.flatMap(({ number, amount: transactionAmount }) => {
    const last = helpersOf(user).at(-number)
    return last ? { ...friend(last), transactionAmount } : []
  })
answerPage(commissionsCalls.getInviteRedEnvelope, ({ type }, { user }) => (type === 2 ? wonBy(user).reverse() : []))
answer(commissionsCalls.getInviteAndRedPacket, (_, { user }) => {
  const redPacketAmount = wonBy(user).reduce((sum, { transactionAmount }) => sum + transactionAmount, 0)
  return { inviteNumber: helpersOf(user).length, redPacketAmount }
})

// --- posters, and who has opened a shop ---
for (const endpoint of [myAppInvitationCode, commissionsCalls.newAppInvitationCode])
  answer(endpoint as typeof commissionsCalls.newAppInvitationCode, (_, { user, origin }) => ({
    url: `${origin}/files/invite_ewm.png`,
    link: origin,
    inviteCode: user.promotionCode!,
  }))
/** What somebody has earned with shops that others have opened by his invitation. */
const ofShops = (userId: Id) =>
  commissionsOf(userId).filter(({ orderType, source }) => orderType === SHOPS.orderType && source !== INDIRECT)
function openedBy(userId: Id) {
  const earned = ofShops(userId)
  return shopsIn(earned).map(({ id, buyer, title, createTime }) => {
    const edition = EDITIONS.findIndex(name => title.endsWith(name))
    const { nickName: name, headImg } = personOf(buyer)
    const amount = total(earned.filter(entry => sameId(entry.buyer, buyer)))
    return { id, name, headImg, createTime, amount, storeVersion: edition + 1, storeVersionName: EDITIONS[edition]! }
  })
}
answerPage(fundsCalls.getOpenStoreInvitationRecord, (_, { user }) => openedBy(user.userId))
/** In all, and what of each edition has not been withdrawn yet. */
answer(fundsCalls.getActivityOpenStoreData, (_, { user }) => {
  const [opened, earned] = [openedBy(user.userId), ofShops(user.userId)]
  return {
    ...left(),
    totalAmount: total(earned),
    totalRedPacketAmount: 0,
    totalNumber: opened.length,
    detailVO: EDITIONS.map((storeVersionName, place) => {
      const number = opened.filter(({ storeVersion }) => storeVersion === place + 1).length
      const amount = total(earned.filter(({ state, title }) => state === FREE && title.endsWith(storeVersionName)))
      return { storeVersion: place + 1, storeVersionName, number, amount, button: number > 2 }
    }),
  }
})
/** Withdraws so many fen of that, if there is as much. */
export function withdrawShops(userId: Id, amount: number, card: fundsCalls.PayoutCard) {
  const free = ofShops(userId).filter(({ state }) => state === FREE)
  if (fen(total(free)) < amount) return false
  fileWithdrawal(userId, takeFrom(free, amount), card)
  return true
}
