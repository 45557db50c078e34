import { env } from '@/env'

const { uploadsUrl } = env.ALI_CLOUD.OSS

/** The address of a picture that somebody has uploaded, made by the storage about as wide as it is shown, in px. Others stay as they are. */
export const inWidth = (src: string | undefined, width: number) =>
  uploadsUrl && src?.startsWith(uploadsUrl) && /\.(jpe?g|png|webp)$/i.test(src)
    ? `${src}?x-oss-process=image/auto-orient,1/resize,m_lfit,w_${width}`
    : src
