import { expect, test } from 'vitest'
import type { BusinessCard, CardCustomBlock } from '@/api/card'
import { toIntroduction, toThumbnailUrls } from '@/areas/card/cardPage/tabs/blocks'
import { likeCount, formatCount } from '@/utils/text/text'

test('the introduction on a card leaves out empty blocks and contacts', () => {
  const file = [{ path: 'a.pdf' }]
  const blocks: [kept: boolean, Partial<CardCustomBlock>][] = [
    [false, { key: 'text' }],
    [true, { key: 'text', content: '你好' }],
    [true, { key: 'image' }],
    [false, { key: 'cloud', files: [] }],
    [true, { key: 'cloud', files: file }],
    [false, { key: 'video' }],
    [false, { key: 'atlas', latitude: 0, longitude: 0 }],
    [true, { key: 'atlas', latitude: 0, longitude: 120 }],
  ]
  const contact = (title: string, content: string) => ({ id: title, key: 'diy', title, content })
  const intro = toIntroduction({
    contactInfo: [contact('手机', '138'), contact('邮箱', ''), contact('', 'x')],
    diyInfo: blocks.map(([, block], id) => ({ id, title: '', content: '', ...block })),
  } as unknown as BusinessCard)
  expect(intro.contacts).toHaveLength(1)
  expect(blocks.map((_, id) => intro.blocks.some(block => block.id === id))).toEqual(blocks.map(([kept]) => kept))
  expect(toThumbnailUrls(['1', '2', '3', '4'])).toEqual(['1', '2', '3', '4'])
  expect(toThumbnailUrls(['1', '2', '3', '4', '5'])[4]).toMatch(/^5\?x-oss-process=image/)
})

test('large numbers of likes are shortened, such as 15000 to 1.5w', () => {
  expect([undefined, 9999, 10000, 15000, 1000000, 1000001].map(likeCount)).toEqual([
    '0',
    '9999',
    '1.0w',
    '1.5w',
    '100.0w',
    '1000001',
  ])
  expect([1000001, 12345678, 123456789].map(formatCount)).toEqual(['100.0w', '1234.6w', '1.2亿'])
})
