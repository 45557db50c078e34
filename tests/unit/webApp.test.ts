import { beforeEach, expect, test, vi } from 'vitest'
import { getWebAppAddress } from '@/components/pages/webApp'
import { undoWebAddressDecoding, canPageGetLoginToken, trustWebAddress } from '@/utils/pages/webAddress'

const page = 'https://apps.example/solve'

test.each([
  [{ webUrl: page, uid: 7 }, '?token=T&app=1&uid=7'],
  [{ webUrl: `${page}?from=app`, uid: 7 }, '?from=app&token=T&app=1&uid=7'],
  [{ webUrl: page, id: 3, flieName: '收支&预算 100%.docx', uid: 7 }, '?id=3&flieName=收支%26预算 100%25.docx&token=T'],
  [
    { webUrl: page, imgSrc: 'https://x/a.png', answerId: 9, type: 2, fileType: 'pdf' },
    '?token=T&app=1&imgSrc=https://x/a.png&id=9&type=2&fileType=pdf',
  ],
  [{ webUrl: page, answerId: 9, type: 4, redirect: '/home' }, '?token=T&app=1&redirect=/home'],
])('the address of an embedded page contains only the data that belong to its task: %j', (query, rest) => {
  expect(getWebAppAddress(query, 'T')).toBe(page + rest)
})

beforeEach(() => trustWebAddress(''))
test('only an address that a screen of the app has passed on gets the login, even if the runtime has decoded it once too often', () => {
  const address = `${page}?next=%2Fhome%3Fa%3D1%26b%3D2`
  expect(canPageGetLoginToken(undoWebAddressDecoding(address))).toBe(false)
  trustWebAddress(address)
  expect(undoWebAddressDecoding(decodeURIComponent(address))).toBe(address)
  expect(canPageGetLoginToken(undoWebAddressDecoding(decodeURIComponent(address)))).toBe(true)
  expect(canPageGetLoginToken(undoWebAddressDecoding(`${page}?next=/elsewhere`))).toBe(false)
})

test('on the platform’s own servers, only its pages are trusted, and no uploaded files', async () => {
  vi.stubEnv('VITE_API_URL', 'https://a.cn')
  vi.stubEnv('VITE_YX_WORK_URL', 'https://works.cn')
  vi.stubEnv('VITE_YX_URL', 'https://works.cn/files/')
  vi.resetModules()
  const { isPlatformPage: isOwn } = await import('@/utils/pages/webAddress')
  const own = [
    'https://a.cn/office/toolHome?id=../1',
    'https://a.cn/trtc#/x',
    'https://works.cn',
    'https://works.cn/a/',
  ]
  const others = [
    'http://a.cn/office/toolHome',
    'https://a.cn/files/office/x.html',
    'https://a.cn/officers',
    'https://a.cn/office/../oss/x.html',
    'https://a.cn/office/%2e%2e/oss/x.html',
    'https://a.cn/office/..%2foss/x.html',
    'https://a.cn/office\\..\\oss/x.html',
    'https://works.cn/files/x.html',
    'https://works.cn@b.cn/',
    'https://works.cn.b.cn/',
  ]
  expect([...own, ...others].filter(isOwn)).toEqual(own)
  vi.unstubAllEnvs()
})
