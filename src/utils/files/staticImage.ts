import { env } from '@/env'

export const getStaticImage = (name: string) => `${env.ALI_CLOUD.OSS.cardUrl}${name}.png`
