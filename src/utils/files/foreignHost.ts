import { env } from '@/env'
import { hostOf } from '@/utils/pages/webAddress'

const ownFolders = [...Object.values(env.ALI_CLOUD.OSS), env.FAF.RES_URL, `${env.WORD_URL}/`].filter(Boolean)

/** Returns the host of a file that isn't in the platform's file storage, otherwise an empty text. */
export const getHostOfForeignFile = (address: string) =>
  ownFolders.some(folder => address.startsWith(folder)) ? '' : hostOf(address)
