import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { toUploadedFile } from '@/components/media/mediaItems'
import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import type { ApiResponse } from '@/utils/calls/request'
import { useFormFields } from '@/services/pages/useFormFields'
import { useRecordForm } from '@/services/pages/useRecordForm'
import { getUserStorageKey } from '@/utils/calls/token'
import { parseJson } from '@/utils/text/text'
import { phone } from './uni'

interface Shop {
  name: string
  fields: number[]
}
const refusal = { code: 500, data: null, message: '系统错误' }
const openForm = (...queue: object[]) => {
  const sent: Shop[] = []
  const form = useRecordForm<Shop>({
    load: async () => queue.shift() as ApiResponse<Shop>,
    save: async shop => {
      sent.push(shop)
      if (shop.name === '') throw { code: 4001, message: '请填写名称' }
      return 'saved'
    },
  })
  return { ...form, sent }
}
const shop = { code: 200, data: { name: '知衡', fields: [11, 12] }, message: '' }

test('a record that has not loaded cannot be saved; after it has loaded, fields that the user has not changed are sent unchanged', async () => {
  const { form, state, reload, submit, sent } = openForm(refusal, shop)
  await reload()
  form.value.name = '青禾'
  expect([state.value, await submit(), sent]).toEqual(['failed', undefined, []])
  await reload()
  expect(await submit()).toBe('saved')
  expect(sent).toEqual([{ name: '青禾', fields: [11, 12] }])
})

test('values that arrive later do not overwrite what the user has changed, and he reads why saving was refused', async () => {
  const { form, reload, fill, submit, sent } = openForm(shop, structuredClone(shop))
  await reload()
  form.value.fields.push(13)
  fill({ name: '知行', fields: [] })
  expect(form.value).toEqual({ name: '知行', fields: [11, 12, 13] })
  form.value.name = ''
  await submit()
  expect(phone.toasts).toEqual(['请填写名称'])
  form.value.name = '青禾'
  await Promise.all([submit(), submit()])
  expect(sent).toHaveLength(2)
  await reload() // after saving, the values no longer count as changes, so the loaded record replaces them
  expect(form.value).toEqual(shop.data)
})

test('typed values are still there when the user signs in again', async () => {
  const signIn = (userId?: number) => {
    uni.setStorageSync('token', userId ? 'token' : '')
    uni.setStorageSync('userinfo', JSON.stringify({ userId }))
  }
  const { form, reload } = openForm(shop, refusal)
  signIn(1003)
  await reload()
  form.value.name = '青禾'
  signIn() // The login of the user has expired, so he signs in again.
  await reload()
  expect(form.value).toMatchObject({ name: '青禾' })
})

test('a draft contains only what the user has typed: no values that the form has filled in, and no identity number', async () => {
  const readDraft = () => parseJson<object | undefined>(uni.getStorageSync(getUserStorageKey('opening')), undefined)
  const open = () =>
    useFormFields({ begin: { name: '', mobile: '', idNumber: '' }, draft: 'opening', secret: ['idNumber'] })
  const { form, fill, accept, isChanged } = open()
  fill({ mobile: '13800000001' })
  await nextTick()
  expect([isChanged(), readDraft()]).toEqual([false, undefined])
  Object.assign(form.value, { name: '青禾', idNumber: '330106' })
  await nextTick()
  expect(readDraft()).toEqual({ name: '青禾' })
  expect(open().form.value).toEqual({ name: '青禾', mobile: '', idNumber: '' })
  accept()
  expect([isChanged(), readDraft()]).toEqual([false, undefined])
})

test('a draft contains no files that are still uploading', async () => {
  const open = () => useFormFields({ begin: { files: [] as UploadFileItem[] }, draft: 'files' }).form
  const form = open()
  form.value.files = [
    toUploadedFile('a.png'),
    toUploadedFile('b.png', { status: UploadStatus.uploading, progress: 40 }),
  ]
  await nextTick()
  expect(open().value.files.map(({ path }) => path)).toEqual(['a.png'])
  Object.assign(form.value.files[1]!, { status: UploadStatus.success, progress: 100 })
  await nextTick()
  expect(open().value.files.map(({ path }) => path)).toEqual(['a.png', 'b.png'])
})
