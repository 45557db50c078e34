/*
 * Checks that a size is added to the address of an uploaded picture and that other addresses come
 * back untouched.
 */
import { expect, test } from 'vitest'
import { env } from '@/env'
import { getResizedPictureUrl } from '@/utils/files/getResizedPictureUrl'

test('only pictures in the platform’s storage are requested in another size', () => {
  const upload = `${env.ALI_CLOUD.OSS.uploadsUrl}a/b.JPG`
  expect(getResizedPictureUrl(upload, 400)).toMatch(/^.*b\.JPG\?x-oss-process=image\/.*w_400$/)
  // An upload with a query and a GIF stay unchanged too, even though they are in the storage.
  for (const other of [
    undefined,
    '',
    'blob:1',
    `${upload}?v=2`,
    `${env.ALI_CLOUD.OSS.uploadsUrl}a.gif`,
    'https://x.cn/b.jpg',
  ])
    expect(getResizedPictureUrl(other, 400)).toBe(other)
})
