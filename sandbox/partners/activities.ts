// inviting others: friends who help, and the shops that they open
import {
  checkoutActivityAssist,
  getActivityRedPacketConfigData,
  getOpenStoreInvitationRecord,
  userActivityHelp,
} from '@/api/funds'
import { newAppInvitationCode } from '@/api/partners/commissions'
import { myAppInvitationCode } from '@/api/partners/programme'
import type { Id } from '@/utils/text/id'
import { people, portraitOf } from '../accounts'
import { answer, open, pageOf, Refusal } from '../answers'
import { commissionsOf } from '../funds/ledger'
import { EDITIONS } from '../shopping/catalogue'
import { packet, redPackets } from '../shopping/products'
import { world } from '../world'

const left = { day: 12, hour: 6, minutes: 30 }
const stages = [
  { number: 3, amount: 5 },
  { number: 10, amount: 20 },
  { number: 30, amount: 100 },
]
/** Who has helped whom. */
export const helpers = world<{ of: Record<string, Id[]> }>({
  full: () => ({ of: { 1002: [1101], 1005: [1101, 1102, 1103, 1104, 1105, 1106, 1201, 1202, 1203, 1204, 1205] } }),
  empty: () => ({ of: {} }),
})
answer(getActivityRedPacketConfigData, (_, { user }) => {
  const friends = helpers.of[user.userId] ?? []
  return {
    ...left,
    phase: stages.find(({ number }) => number > friends.length)?.number ?? 0,
    number: friends.length,
    redPackets: stages,
    headImg: friends.map(id => portraitOf(id)),
  }
})
open(getActivityRedPacketConfigData)

const inviterOf = (code: string) => people.users.find(({ promotionCode }) => promotionCode === code)
const about = (code: string, userId: Id) => {
  const inviter = inviterOf(code)
  if (!inviter) return new Refusal(4001, '邀请码无效')
  const { nickName, headImg } = inviter
  return { ...left, nickName, headImg, help: !!helpers.of[inviter.userId]?.includes(userId) }
}
answer(userActivityHelp, ({ code }, { user }) => about(code, user.userId))
answer(checkoutActivityAssist, ({ code }, { user }) => {
  const before = about(code, user.userId)
  if ('help' in before && !before.help) {
    ;(helpers.of[inviterOf(code)!.userId] ??= []).push(user.userId)
    ;(redPackets.of[user.userId] ??= []).push(packet(70 + Number(user.userId), 2, 20, '好友助力红包'))
  }
  return before
})

// --- posters, and who has opened a shop ---
answer(myAppInvitationCode, (_, { user, origin }) => ({
  url: `${origin}/files/invite_ewm.png`,
  link: origin,
  inviteCode: user.promotionCode,
}))
answer(newAppInvitationCode, (_, { user, origin }) => ({
  url: `${origin}/files/invite_ewm.png`,
  link: origin,
  inviteCode: user.promotionCode,
}))
answer(getOpenStoreInvitationRecord, (query, { user }) =>
  pageOf(
    Object.entries(commissionsOf(user.userId)).map(([storeVersion, fen], index) => ({
      id: 950 + index,
      name: ['江予安', '苏见山', '宋晚舟', '唐知微'][index]!,
      storeVersion: Number(storeVersion),
      storeVersionName: EDITIONS[Number(storeVersion) - 1]!,
      createTime: `2026-11-0${index + 1} 09:30`,
      amount: fen / 100,
    })),
    query,
  ),
)
