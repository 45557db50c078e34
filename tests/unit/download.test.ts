import { expect, test, vi } from 'vitest'
import { parseUrlParams } from '@/utils/pages/buildURL'
import { saveToAlbum } from '@/platform/files.web'
import { downFile, downloadFile, shareFile } from '@/utils/files/download'
import { previewPictures } from '@/utils/files/previewPictures'
import { openAttachment } from '@/areas/team/services/attachment'
import { phone } from './uni'

const native = vi.hoisted(() => ({ opened: [] as string[], shared: '' }))
vi.mock('@/platform/files', () => ({
  getAppFolderPath: () => '',
  storeFile: async (path: string) => path,
  openDocument: async (path: string) => native.opened.push(path),
}))
vi.mock('@/platform/plugins', async original => ({
  ...(await original<object>()),
  callIosPlugin: async (_: string, { filename }: { filename: string }) => ({ code: 200, data: { filepath: filename } }),
}))
vi.mock('@/platform/wechat', async original => ({
  ...(await original<object>()),
  share: async ({ href }: { href: string }) => {
    native.shared = href
  },
}))

test('a downloaded document opens, but an error page that came in its place does not', async () => {
  const codes: number[] = []
  for (const statusCode of [200, 404]) {
    Object.assign(uni, {
      downloadFile: ({ success }: { success: (answer: object) => void }) =>
        success({ statusCode, tempFilePath: `/tmp/${statusCode}` }),
    })
    await downFile('https://a.cn/b.pdf', 'b.pdf', ({ code }) => codes.push(code))
  }
  expect([codes, native.opened]).toEqual([[200, 400], ['/tmp/200']])
})

test('on an iPhone, each downloaded document has its extension, because the iPhone would not open it otherwise', async () => {
  Object.assign(uni, { getDeviceInfo: () => ({ platform: 'ios' }) })
  expect(await downloadFile({ path: 'https://a.cn/1.docx?sign=a/b', name: '会议通知 2026/1' })).toBe(
    '会议通知 2026 1.docx',
  )
})

test('after a long press the user reads why a picture could not be saved', async () => {
  Object.assign(uni, {
    downloadFile: ({ fail }: { fail: (failure: object) => void }) => fail({ errMsg: 'downloadFile:fail' }),
    previewImage: ({ longPressActions }: UniApp.PreviewImageOptions) =>
      longPressActions!.success!({ index: 0, tapIndex: longPressActions!.itemList!.indexOf('保存图片') }),
  })
  const url = 'https://a.cn/b.png'
  previewPictures([url], url)
  await openAttachment({ path: url }, [url])
  await vi.waitFor(() => expect(phone.toasts).toEqual(['下载失败,请稍后再试', '下载失败,请稍后再试']))
})

test('a shared link contains the exact address of the file, even with special characters', async () => {
  const url = 'https://a.cn/合同 A&B.pdf?sign=1+2%2B#3'
  await shareFile('合同', url)
  expect(parseUrlParams(native.shared)).toEqual({ url, fileName: '合同 A&B.pdf?sign=1+2%2B#3' })
})

test('the browser saves the app’s own files, and ignores addresses that lead to another site or run a script', async () => {
  const opened: string[] = []
  const link = { href: '', click: () => opened.push(link.href) }
  vi.stubGlobal('document', { createElement: () => link })
  vi.stubGlobal('location', { href: 'https://a.cn/#/', origin: 'https://a.cn' })
  const files = ['https://a.cn/b.pdf', 'blob:https://a.cn/1', 'data:image/png;base64,AA', '/files/b.pdf']
  const others = [
    'javascript:alert(1)//x.pdf',
    ' JavaScript:alert(1)//x.pdf',
    'data:text/html,<script>//x.pdf',
    'https://b.cn/x.pdf',
    '/\t/b.cn/x.pdf',
  ]
  await Promise.allSettled([...files, ...others].map(address => saveToAlbum(address)))
  expect(opened).toEqual(files)
})
