import { env } from '@/env'

const { uploadsUrl } = env.ALI_CLOUD.OSS

/**
 * Returns the address of a smaller copy of a picture, about `width` px wide. Only the storage for the users' uploads can make such copies.
 * Other addresses are returned unchanged.
 */
export const getResizedPictureUrl = (src: string | undefined, width: number) =>
  uploadsUrl && src?.startsWith(uploadsUrl) && /\.(jpe?g|png|webp)$/i.test(src)
    ? `${src}?x-oss-process=image/auto-orient,1/resize,m_lfit,w_${width}`
    : src
