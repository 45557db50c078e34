import { env } from '@/env'

const { mediaUrl } = env.ALI_CLOUD.OSS

/** Pictures of the media rooms. */
export const getStaticImage = (name: string) => `${mediaUrl}${name}.png`
export const getUserAvatarImage = (number: number) => `${mediaUrl}avatar${number}_100.png`

/** From `min` up to, but not including, `max`. */
export const randomNumber = (min: number, max: number) => Math.floor(Math.random() * (max - min)) + min
export const randomString = () => Math.random().toString(36).slice(-6)
