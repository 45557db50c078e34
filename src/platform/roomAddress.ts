import { env } from '@/env'

/** Where a user enters a room. By itself, as the view layer, which has the room, has no settings. */
export const roomAddress = (roomId: string | number, userId: string | number, userSig: string) =>
  `${env.WS_URL}/sandbox/room/${[roomId, userId].map(encodeURIComponent).join('/')}?userSig=${encodeURIComponent(userSig)}`
