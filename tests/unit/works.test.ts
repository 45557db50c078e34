import { expect, test } from 'vitest'
import { limitTopics } from '@/areas/studio/shareWork/topics'
import { getPngCopyUrl } from '@/services/works/workPictures'

test.each([
  ['/webp/a_1_1.webp', 1, '/png/a_1.png'],
  ['/webp/a_2.webp', 2, '/png/a_2.png'],
  ['/webp/a_2.webp', 1, '/webp/a_2.webp'],
  ['/webp/a_12_12.webp', 12, '/webp/a_12_12.webp'],
  ['/a.png', 1, '/a.png'],
])('the picture %s with the number %d has the PNG copy %s', (url, number, png) =>
  expect(getPngCopyUrl(url, number)).toBe(png),
)

test.each([
  ['早安 #山 #水_1 随便写', '早安 #山 #水_1 随便写'],
  ['#一#二 #三 中间#四#五#六', '#一#二#三#四#五'],
])('in the text "%s", at most five topics are kept', (typed, kept) => expect(limitTopics(typed)).toBe(kept))
