import { env } from '@/env'

const { mediaUrl } = env.ALI_CLOUD.OSS

/** Pictures of the media rooms. */
export const getStaticImage = (name: string) => `${mediaUrl}${name}.png`
