// inviting others: friends who help, and the shops that they open
import {
  checkoutActivityAssist,
  getActivityRedPacketConfigData,
  getOpenStoreInvitationRecord,
  userActivityHelp,
} from '@/api/funds'
import {
  type InviteRedPacket,
  getActivityAssistDetail,
  getInviteAndRedPacket,
  getInviteRedEnvelope,
  newAppInvitationCode,
} from '@/api/partners/commissions'
import { myAppInvitationCode } from '@/api/partners/programme'
import { sameId, type Id } from '@/utils/text/id'
import { portraitOf, type Account } from '../accounts'
import { answer, open, pageOf, Refusal } from '../answers'
import { ago, now } from '../clock'
import { commissionsOf } from '../funds/ledger'
import { EDITIONS, faceOf } from '../shopping/catalogue'
import { packet, redPackets } from '../shopping/products'
import { world } from '../world'
import { commissionsOf as earnedBy } from './commissions'
import { memberOf, ownerOf } from './members'
import { shopsIn } from './statistics'

const left = { day: 12, hour: 6, minutes: 30 }
const stages = [
  { number: 3, amount: 5 },
  { number: 10, amount: 20 },
  { number: 30, amount: 100 },
]
const REWARD = 2
interface Help {
  /** Who is helped, and by whom. */
  host: Id
  id: Id
  createTime: string
}
const past = (host: Id, ...friends: Id[]): Help[] =>
  friends.map((id, place) => ({ host, id, createTime: ago(place * 2 + 1) }))
export const helpers = world<{ rows: Help[] }>({
  full: () => ({
    rows: [...past(1002, 1101), ...past(1005, 1101, 1102, 1103, 1104, 1105, 1106, 1201, 1202, 1203, 1204, 1205)],
  }),
  empty: () => ({ rows: [] }),
})
const helpersOf = ({ userId }: Account) => helpers.rows.filter(({ host }) => sameId(host, userId))
answer(getActivityRedPacketConfigData, (_, { user }) => {
  const friends = helpersOf(user)
  return {
    ...left,
    phase: stages.find(({ number }) => number > friends.length)?.number ?? 0,
    number: friends.length,
    redPackets: stages,
    headImg: friends.map(({ id }) => portraitOf(id)),
  }
})
open(getActivityRedPacketConfigData)

const about = (code: string, helper: Account) => {
  const host = ownerOf(code)
  if (!host) return new Refusal(4001, '邀请码无效')
  const { nickName, headImg } = host
  return { ...left, nickName, headImg, help: helpersOf(host).some(({ id }) => sameId(id, helper.userId)) }
}
answer(userActivityHelp, ({ code }, { user }) => about(code, user))
answer(checkoutActivityAssist, ({ code }, { user }) => {
  const before = about(code, user)
  if ('help' in before && !before.help) {
    helpers.rows.unshift({ host: ownerOf(code)!.userId, id: user.userId, createTime: now() })
    ;(redPackets.of[user.userId] ??= []).push(packet(70 + Number(user.userId), 2, 20, '好友助力红包'))
  }
  return before
})
answer(getInviteAndRedPacket, (_, { user }) => {
  const inviteNumber = helpersOf(user).length
  return { inviteNumber, redPacketAmount: inviteNumber * REWARD }
})
const friend = ({ id, createTime }: Help) => {
  const { nickName: name, headImg } = faceOf(id)
  return { id, name, headImg, createTime }
}
answer(getActivityAssistDetail, (query, { user }) => pageOf(helpersOf(user).map(friend), query))
/** What friends' help has brought, or with type 3 the shops that were opened. */
answer(getInviteRedEnvelope, ({ type, ...query }, { user }) =>
  pageOf<InviteRedPacket>(
    type === 2
      ? helpersOf(user).map(help => ({ ...friend(help), transactionAmount: REWARD }))
      : shopsIn(earnedBy(user.userId)).map(({ id, buyer, commission: amount, title, createTime }) => ({
          id,
          amount,
          createTime,
          name: memberOf(buyer)?.nickName,
          storeVersionName: EDITIONS.find(edition => title.endsWith(edition)),
        })),
    query,
  ),
)

// --- posters, and who has opened a shop ---
for (const endpoint of [myAppInvitationCode, newAppInvitationCode])
  answer(endpoint as typeof newAppInvitationCode, (_, { user, origin }) => ({
    url: `${origin}/files/invite_ewm.png`,
    link: origin,
    inviteCode: user.promotionCode!,
  }))
answer(getOpenStoreInvitationRecord, (query, { user }) =>
  pageOf(
    Object.entries(commissionsOf(user.userId)).map(([storeVersion, fen], index) => ({
      id: 950 + index,
      name: ['江予安', '苏见山', '宋晚舟', '唐知微'][index]!,
      storeVersion: Number(storeVersion),
      storeVersionName: EDITIONS[Number(storeVersion) - 1]!,
      createTime: ago(30 + index * 9),
      amount: fen / 100,
    })),
    query,
  ),
)
