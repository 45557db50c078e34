// Activities in which a user invites friends. He wins red packets when friends help him, and earns commissions when friends open shops.
import dayjs from 'dayjs'
import * as fundsCalls from '@/api/funds'
import * as commissionsCalls from '@/api/partners/commissions'
import { myAppInvitationCode } from '@/api/partners/programme'
import { sameId, type Id } from '@/utils/text/id'
import { portraitOf, type Account } from '../accounts'
import { answer, answerPage, requireFound, answerPublicly } from '../answers'
import { ago, now } from '../clock'
import { SHOP_EDITION_NAMES, nameAndPortraitOf } from '../shopping/catalogue'
import { toFen, giveRedPackets, createRedPacket } from '../shopping/products'
import { createSandboxData } from '../sandboxData'
import {
  commissionsOf,
  requestWithdrawal,
  COMMISSION_WITHDRAWABLE,
  SOURCE_INDIRECT_INVITATION,
  SHOP_PRODUCT_LINE,
  chooseCommissionsWorth,
  sumCommissions,
} from './commissions'
import { ownerOfReferralCode, personOf } from './members'
import { findPurchasesOfNewShops } from './statistics'

/** The time that is left until the activities end. All of them end on the last day of the month. */
function remainingTime() {
  const minutes = dayjs().endOf('month').diff(dayjs(), 'minute')
  return { day: Math.floor(minutes / 1440), hour: Math.floor(minutes / 60) % 24, minutes: minutes % 60 }
}
/** The red packets that a user wins: how many friends must help him, and the amount in yuan. */
const stages = Object.entries({ 3: 5, 10: 20, 30: 100 }).map(([number, amount]) => ({ number: Number(number), amount }))
interface Help {
  /** The user whom a friend has helped to win a red packet. */
  host: Id
  /** The id of the friend who has helped the user. */
  id: Id
  createTime: string
}
const sampleHelps = (host: Id, ...friends: Id[]): Help[] =>
  friends.map((id, index) => ({ host, id, createTime: ago(index * 2 + 1) }))
const helpers = createSandboxData<{ rows: Help[] }>(() => ({
  rows: [
    ...sampleHelps(1002, 1101),
    ...sampleHelps(1005, 1101, 1102, 1103, 1104, 1105, 1106, 1201, 1202, 1203, 1204, 1205),
  ],
}))
const helpersOf = ({ userId }: Account) => helpers.rows.filter(({ host }) => sameId(host, userId))
answerPublicly(fundsCalls.getActivityRedPacketConfigData, (_, { user }) => {
  const friends = helpersOf(user)
  return {
    ...remainingTime(),
    phase: stages.find(({ number }) => number > friends.length)?.number ?? 0,
    number: friends.length,
    redPackets: stages,
    headImg: friends.map(({ id }) => portraitOf(id)),
  }
})

const invitationOf = (code: string, helper: Account) => {
  const host = requireFound(ownerOfReferralCode(code), '邀请码无效')
  const { nickName, headImg } = host
  /** `help` is true if this user can't help any more: the invitation is his own, or he has already helped. */
  const help = host === helper || helpersOf(host).some(({ id }) => sameId(id, helper.userId))
  return { ...remainingTime(), nickName, headImg, help }
}
answer(fundsCalls.userActivityHelp, ({ code }, { user }) => invitationOf(code, user))
answer(fundsCalls.checkoutActivityAssist, ({ code }, { user }) => {
  const invitation = invitationOf(code, user)
  if (!invitation.help) {
    const host = ownerOfReferralCode(code)!
    helpers.rows.unshift({ host: host.userId, id: user.userId, createTime: now() })
    giveRedPackets(user.userId, createRedPacket(200 + helpers.rows.length, 2, 20, '好友助力红包'))
    const stage = stages.find(({ number }) => number === helpersOf(host).length)
    if (stage) giveRedPackets(host.userId, createRedPacket(80 + stage.amount, stage.amount, 20, '邀请好友红包'))
  }
  return invitation
})
const friendRow = ({ id, createTime }: Help) => {
  const { nickName: name, headImg } = nameAndPortraitOf(id)
  return { id, name, headImg, createTime }
}
answerPage(commissionsCalls.getActivityAssistDetail, (_, { user }) => helpersOf(user).map(friendRow))
/**
 * The red packets that a user has won because friends helped him. Each is shown with the friend whose help was the last one that he needed.
 */
const redPacketsOf = (user: Account) =>
  stages.flatMap(({ number, amount: transactionAmount }) => {
    const last = helpersOf(user).at(-number)
    return last ? { ...friendRow(last), transactionAmount } : []
  })
/**
 * `type` 3 requests the red packets for friends who have opened shops. There are none, because the user gets commissions for these friends.
 */
answerPage(commissionsCalls.getInviteRedEnvelope, ({ type }, { user }) =>
  type === 2 ? redPacketsOf(user).reverse() : [],
)
answer(commissionsCalls.getInviteAndRedPacket, (_, { user }) => {
  const redPacketAmount = redPacketsOf(user).reduce((sum, { transactionAmount }) => sum + transactionAmount, 0)
  return { inviteNumber: helpersOf(user).length, redPacketAmount }
})

// --- posters, and the shops that invited users have opened ---
for (const endpoint of [myAppInvitationCode, commissionsCalls.newAppInvitationCode])
  answer(endpoint as typeof commissionsCalls.newAppInvitationCode, (_, { user, origin }) => ({
    url: `${origin}/files/invite_ewm.png`,
    link: origin,
    inviteCode: user.promotionCode!,
  }))
/** The commissions that a user has earned because people whom he invited opened shops. */
const shopCommissionsOf = (userId: Id) =>
  commissionsOf(userId).filter(
    ({ orderType, source }) => orderType === SHOP_PRODUCT_LINE.orderType && source !== SOURCE_INDIRECT_INVITATION,
  )
function shopsInvitedBy(userId: Id) {
  const earned = shopCommissionsOf(userId)
  return findPurchasesOfNewShops(earned).map(({ id, buyer, title, createTime }) => {
    const edition = SHOP_EDITION_NAMES.findIndex(name => title.endsWith(name))
    const { nickName: name, headImg } = personOf(buyer)
    const amount = sumCommissions(earned.filter(entry => sameId(entry.buyer, buyer)))
    return {
      id,
      name,
      headImg,
      createTime,
      amount,
      storeVersion: edition + 1,
      storeVersionName: SHOP_EDITION_NAMES[edition]!,
    }
  })
}
answerPage(fundsCalls.getOpenStoreInvitationRecord, (_, { user }) => shopsInvitedBy(user.userId))
/** Returns the sum of all commissions for opened shops, and for each edition of a shop the amount that can still be withdrawn. */
answer(fundsCalls.getActivityOpenStoreData, (_, { user }) => {
  const [opened, earned] = [shopsInvitedBy(user.userId), shopCommissionsOf(user.userId)]
  return {
    ...remainingTime(),
    totalAmount: sumCommissions(earned),
    totalRedPacketAmount: 0,
    totalNumber: opened.length,
    detailVO: SHOP_EDITION_NAMES.map((storeVersionName, index) => {
      const number = opened.filter(({ storeVersion }) => storeVersion === index + 1).length
      const amount = sumCommissions(
        earned.filter(({ state, title }) => state === COMMISSION_WITHDRAWABLE && title.endsWith(storeVersionName)),
      )
      return { storeVersion: index + 1, storeVersionName, number, amount, button: number > 2 }
    }),
  }
})
/** Withdraws `amount` fen of the commissions for opened shops. Returns false when these commissions are worth less than `amount`. */
export function withdrawShopCommissions(userId: Id, amount: number, card: fundsCalls.PayoutCard) {
  const available = shopCommissionsOf(userId).filter(({ state }) => state === COMMISSION_WITHDRAWABLE)
  if (toFen(sumCommissions(available)) < amount) return false
  requestWithdrawal(userId, chooseCommissionsWorth(available, amount), card)
  return true
}
