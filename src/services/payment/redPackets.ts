import type { Id } from '@/utils/text/id'

const KEY = 'redPacketId'

/** The pick: a list of one id, or an empty one for none. It is stored as a list and not as text. */
export const answerRedPacket = (id?: Id) => uni.setStorageSync(KEY, id === undefined ? [] : [id])

/** Reads the pick once: an id, an empty text for "no red packet", or nothing when the user has picked nothing. */
export function takeRedPacket(): Id | undefined {
  const answer = uni.getStorageSync(KEY)
  uni.removeStorageSync(KEY)
  return Array.isArray(answer) ? (answer[0] ?? '') : undefined
}
