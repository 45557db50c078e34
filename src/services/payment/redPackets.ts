import { pickedRedPacket } from '@/store/handovers'
import type { Id } from '@/utils/text/id'

/** Hands the picked red packet to the page below; without an id, the buyer wants to use none. */
export const answerRedPacket = (id?: Id) => pickedRedPacket.put(id === undefined ? [] : [id])

/** Reads the pick once: an id, an empty text for "no red packet", or nothing when the user has picked nothing. */
export function takeRedPacket(): Id | undefined {
  const picked = pickedRedPacket.take()
  return picked && (picked[0] ?? '')
}
