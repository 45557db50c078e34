import { pickedRedPacket } from '@/store/handovers'
import type { Id } from '@/utils/text/id'

/** Passes the red packet that the buyer has selected to the page that has opened the list. Without an id, he wants to use none. */
export const storePickedRedPacket = (id?: Id) => pickedRedPacket.put(id === undefined ? [] : [id])

/**
 * Returns the red packet that the buyer has selected, and forgets it: an id, an empty text for "no red packet", or undefined when he has
 * selected nothing.
 */
export function takePickedRedPacketId(): Id | undefined {
  const picked = pickedRedPacket.take()
  return picked && (picked[0] ?? '')
}
