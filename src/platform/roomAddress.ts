import { env } from '@/env'

/**
 * Returns the address of a room's socket. It has a file of its own, because the phone's view layer needs it and can't load the settings.
 */
export const roomAddress = (roomId: string | number, userId: string | number, userSig: string) =>
  `${env.WS_URL}/sandbox/room/${[roomId, userId].map(encodeURIComponent).join('/')}?userSig=${encodeURIComponent(userSig)}`
