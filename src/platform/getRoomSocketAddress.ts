import { env } from '@/env'

/**
 * Returns the address of a room's socket. This function isn't in `room.ts`, because the phone's view layer loads that file and can't load
 * `env`.
 */
export const getRoomSocketAddress = (roomId: string | number, userId: string | number, userSig: string) =>
  `${env.WS_URL}/sandbox/room/${[roomId, userId].map(encodeURIComponent).join('/')}?userSig=${encodeURIComponent(userSig)}`
