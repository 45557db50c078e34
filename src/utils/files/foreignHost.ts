import { env } from '@/env'
import { hostOf } from '@/utils/pages/webAddress'

const folders = [...Object.values(env.ALI_CLOUD.OSS), env.FAF.RES_URL, `${env.WORD_URL}/`].filter(Boolean)

/** Where a file comes from that does not lie in the platform's storage; nothing for one that does. */
export const foreignHost = (address: string) =>
  folders.some(folder => address.startsWith(folder)) ? '' : hostOf(address)
