import type { BusinessCard, CardCustomBlock } from '@/api/card'

const files = (block: CardCustomBlock) => block.files ?? []
export const hasPlace = ({ latitude, longitude }: CardCustomBlock) => !!(Number(latitude) || Number(longitude))

/** Whether a part of the introduction has content besides its title and text. Parts for pictures are kept even if they are empty. */
const hasContent: Record<CardCustomBlock['key'], (block: CardCustomBlock) => boolean> = {
  text: () => false,
  image: () => true,
  cloud: block => files(block).length > 0,
  video: block => files(block).length > 0,
  atlas: hasPlace,
}

/** Returns the introduction that the owner of a card has written about himself, without its empty parts. */
export const toIntroduction = ({ contactInfo, professionInfo, diyInfo, briefIntroduction }: BusinessCard) => ({
  contacts: (contactInfo ?? []).filter(({ title, content }) => title && content),
  labels: professionInfo ?? [],
  strengths: briefIntroduction ?? '',
  blocks: (diyInfo ?? []).filter(block => block.title || block.content || (hasContent[block.key]?.(block) ?? true)),
})

/** Returns the addresses of the pictures to show. For five or more pictures, these are smaller copies, which load faster. */
export const toThumbnailUrls = (urls: string[]) =>
  urls.length > 4 ? urls.map(url => `${url}?x-oss-process=image/resize,m_lfit,w_254,h_254`) : urls
