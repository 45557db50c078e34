import type { BusinessCard, CardCustomBlock } from '@/api/card'

const files = (block: CardCustomBlock) => block.files ?? []
export const hasPlace = ({ latitude, longitude }: CardCustomBlock) => !!(Number(latitude) || Number(longitude))

/** What a block shows besides its title and text; pictures stay even without any. */
const holds: Record<CardCustomBlock['key'], (block: CardCustomBlock) => boolean> = {
  text: () => false,
  image: () => true,
  cloud: block => files(block).length > 0,
  video: block => files(block).length > 0,
  atlas: hasPlace,
}

/** What an owner tells about himself, without the empty parts. */
export const introductionOf = ({ contactInfo, professionInfo, diyInfo, briefIntroduction }: BusinessCard) => ({
  contacts: (contactInfo ?? []).filter(({ title, content }) => title && content),
  labels: professionInfo ?? [],
  strengths: briefIntroduction ?? '',
  blocks: (diyInfo ?? []).filter(block => block.title || block.content || (holds[block.key]?.(block) ?? true)),
})

/** Many pictures load as small copies. */
export const thumbnails = (urls: string[]) =>
  urls.length > 4 ? urls.map(url => `${url}?x-oss-process=image/resize,m_lfit,w_254,h_254`) : urls
