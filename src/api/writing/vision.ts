import { market, platform } from '@/api/services'

interface VisionRequest {
  messages: { role: 'user'; content: { type: 'image_url'; image_url: { url: string } }[] }[]
  max_tokens: number
  type: number
}

/** Solves the exam question in a photo. `type`: 1 a question, 2 a Chinese essay, 3 an English essay. */
export const answer = platform.post<{ images: string[]; type: number }, { result: string } | null>('vision/answer')
/** Writes a text about photos. */
export const visionComposition2 = platform.post<
  VisionRequest,
  { choices?: { message: { content: string } }[] | null } | null
>('vision/composition2')

/** Puts the face in the photo `targetUrl` into the picture `templateUrl`. Returns the address of the new picture. */
export const urlMerge = market.post<{ templateUrl: string; targetUrl: string }, string>('portrait/urlMerge')
