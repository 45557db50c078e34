import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useVideoParagraph, type ParagraphWithVideo } from '@/areas/card/components/useVideoParagraph'
import {
  pickPhoto,
  sendFileToBackend,
  storeFileByBackend,
  uploadFiles,
  type UploadFileItem,
} from '@/services/files/upload'
import '@/services/session/session'
import { getFailureReason } from '@/utils/text/refusals'
import { phone } from './uni'

vi.mock('@/platform/system', () => ({ isIos: () => true }))
vi.mock('@/platform/plugins', () => ({
  callIosPlugin: async () => ({ status: 1 }),
  getTokenParameter: () => ({ token: '' }),
}))
vi.mock('@/platform/files', () => ({
  getPicturePickerLimit: (count: number) => count,
  shrinkPicture: async (path: string) => `${path}-small`,
}))

interface Task {
  filePath: string
  timeout?: number
  header?: object
  formData: { key: string }
  success: (answer: { statusCode: number }) => void
  fail: (failure: { errMsg: string }) => void
}
let tasks: Task[]
let picked: { path: string; name?: string; size: number }[]
let exists: boolean

beforeEach(() => {
  ;[tasks, picked, exists] = [[], [], false]
  phone.answer = ({ url }) => ({
    data: { code: 200, data: url.endsWith('getOssPolicy') ? { host: 'https://oss', dir: 'up/' } : exists },
  })
  Object.assign(uni, {
    chooseImage: ({ success }: { success: (picked: object) => void }) => success({ tempFiles: picked }),
    chooseVideo: ({ success }: { success: (picked: object) => void }) =>
      success({ ...picked[0], tempFilePath: picked[0]!.path }),
    uploadFile(task: Task) {
      tasks.push(task)
      return {
        abort: () => task.fail({ errMsg: 'uploadFile:fail abort' }),
        onProgressUpdate: (run: (part: { progress: number }) => void) => run({ progress: 100 }), // as Android does
      }
    },
  })
})

test('when the user cancels one of several uploads, the others are stored; the storage does not get the login', async () => {
  picked = [
    { path: 'blob:1', name: 'a.b.png', size: 1 },
    { path: '/tmp/b.jpg', size: 1 },
  ]
  const items: UploadFileItem[] = []
  const all = uploadFiles({ type: 'image', count: 2 }, item => {
    if (!items.includes(item)) items.push(item)
  })
  await vi.waitFor(() => expect(tasks).toHaveLength(2))
  items[1]!.abort()
  tasks[0]!.success({ statusCode: 204 })
  expect((await all).map(({ path }) => path)).toEqual([`https://oss/${tasks[0]!.formData.key}`, '/tmp/b.jpg'])
  expect(tasks[0]!.formData.key).toMatch(/^up\/\w+-\d+\.png$/)
  expect(tasks[0]!.header).toBeUndefined()
})

test('a file whose upload the user cancels before the storage is ready is never sent', async () => {
  picked = [
    { path: '/tmp/a.jpg', size: 1 },
    { path: '/tmp/b.jpg', size: 1 },
  ]
  uploadFiles({ type: 'image', count: 2 }, ({ name, abort }) => name === 'a.jpg' && abort())
  await vi.waitFor(() => expect(tasks).toMatchObject([{ filePath: '/tmp/b.jpg' }]))
})

test('an upload to the platform may take as long as one to the storage', async () => {
  picked = [{ path: '/tmp/a.jpg', size: 1 }]
  uploadFiles({ type: 'image' })
  await vi.waitFor(() => expect(tasks).toHaveLength(1))
  sendFileToBackend('/tmp/a.docx')
  expect(tasks[1]!.timeout).toBe(tasks[0]!.timeout)
  expect(tasks[1]!.timeout).toBeGreaterThan(180000)
})

test('without a login, an upload to the backend asks the user to log in, and he reads no other reason', async () => {
  const upload = storeFileByBackend('/tmp/a.jpg').catch(getFailureReason)
  tasks[0]!.success({ statusCode: 401 })
  expect([await upload, phone.modals]).toEqual(['', ['当前功能需要登录才能使用']])
})

test('the progress of an upload is only full when the file has arrived', async () => {
  picked = [{ path: '/tmp/a.jpg', size: 1 }]
  const progress: number[] = []
  const all = uploadFiles({ type: 'image' }, item => progress.push(item.progress))
  await vi.waitFor(() => expect(tasks).toHaveLength(1))
  expect(Math.max(...progress)).toBe(90)
  tasks[0]!.success({ statusCode: 204 })
  expect((await all)[0]!.progress).toBe(100)
})

test('a file whose answer was lost counts as uploaded if the storage has it', async () => {
  vi.useFakeTimers()
  picked = [{ path: '/tmp/b.jpg', size: 1 }]
  exists = true
  const all = uploadFiles({ type: 'image' })
  await vi.advanceTimersByTimeAsync(1100)
  vi.useRealTimers()
  expect((await all)[0]).toMatchObject({ path: expect.stringMatching(/^https:\/\/oss\/up\//), progress: 100 })
})

test.each([
  ['an ordinary photo is made smaller and accepted', 300_000],
  ['a photo that stays too large is refused', 3_000_000],
])('with a limit of 1 MB for photos, %s', async (_, size) => {
  picked = [{ path: '/tmp/photo.jpg', size: 4_000_000 }]
  Object.assign(uni, {
    getFileInfo: ({ success }: { success: (info: { size: number }) => void }) => success({ size }),
  })
  if (size > 1048576) await expect(pickPhoto(1)).rejects.toThrow('图片大小不能超过1M')
  else expect(await pickPhoto(1)).toMatchObject({ path: '/tmp/photo.jpg-small', size })
})

const LIMIT = 209715200
test.each<[string, number, number, string[], number]>([
  ['a video of 200 MB is stored', LIMIT, 204, [], 1],
  ['a video with one more byte is refused', LIMIT + 1, 204, ['上传失败: 视频过大，请重新选择视频'], 0],
  ['after a failed upload, the form contains no video', 1, 500, ['上传失败: 服务异常'], 0],
])('%s', async (_, size, statusCode, toasts, stored) => {
  picked = [{ path: '/tmp/v.mp4', size }]
  const form = ref<ParagraphWithVideo>({ id: 7, title: '标题' })
  const changes: ParagraphWithVideo[] = []
  const { upload } = useVideoParagraph(
    () => form.value,
    paragraph => {
      changes.push(paragraph)
      form.value = paragraph
    },
  )
  const done = upload()
  if (size <= LIMIT) {
    await vi.waitFor(() => expect(tasks).toHaveLength(1))
    expect(form.value).toMatchObject({ loading: true, files: [{ path: '/tmp/v.mp4' }] })
    tasks[0]!.success({ statusCode })
  }
  await done
  expect(phone.toasts).toEqual(toasts)
  expect(changes.at(-1)).toMatchObject({ id: 7, title: '标题', loading: false })
  expect(form.value.files!.map(({ path }) => path)).toEqual(stored ? [`https://oss/${tasks[0]!.formData.key}`] : [])
  if (!stored) return
  await upload()
  expect(phone.toasts).toEqual(['最多只能上传1个视频'])
})
