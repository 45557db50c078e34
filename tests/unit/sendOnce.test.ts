import { expect, test, vi } from 'vitest'
import { sendOnce } from '@/utils/state/sendOnce'
import './uni'

const done = { code: 200, message: '', data: undefined }
interface Row {
  name: string
  createTime?: string
}
/** By the platform's clock. */
const at = (hours: number) => new Date(Date.now() + (hours + 8) * 3600000).toISOString().slice(0, 19).replace('T', ' ')

test.each<[what: string, rows: Row[], sent: number]>([
  ['it is there', [{ name: '档案', createTime: at(0) }], 1],
  ['only an older one of that name is there', [{ name: '档案', createTime: at(-1) }], 2],
  ['it never arrived', [], 2],
])('after a lost answer the same request looks first, also after a reload: %s', async (_, rows, sent) => {
  const send = vi.fn<() => Promise<typeof done>>().mockResolvedValue(done)
  const look = vi.fn(async () => ({ ...done, data: { data: rows } }))
  const post = (body: Row) =>
    sendOnce(send, look, (row: Row, { name }: Row, isNew) => row.name === name && isNew(row.createTime))(body)
  send.mockRejectedValueOnce(new Error('lost'))
  await expect(post({ name: '档案' })).rejects.toThrow('lost')
  expect(await post({ name: '档案' })).toMatchObject({ code: 200 })
  expect(send).toHaveBeenCalledTimes(sent)
  await post({ name: '档案' }) // another one, wanted
  expect(send).toHaveBeenCalledTimes(sent + 1)
  expect(look).toHaveBeenCalledTimes(1)
})
