// The file storage. The app uploads a file to the storage host, with a permission from the backend, or sends it to the backend, which
// stores it.
import { createHmac, randomUUID } from 'node:crypto'
import { getOssPolicy, isOssFileExist } from '@/api/basics'
import { deleteUrl } from '@/api/works/works'
import { answer, allowVisitors, declarePostEndpoint, RawAnswer, type RequestSender } from './answers'
import { storedFiles, type StoredFile } from './files'

const [accessid, secret] = ['sandbox', randomUUID()]
/** Each user can only write and delete files in his own folder. */
const dirOf = ({ user }: RequestSender) => `uploads/${user.userId}/`
const sign = (policy: string) => createHmac('sha1', secret).update(policy).digest('base64')

answer(getOssPolicy, (_, caller) => {
  const dir = dirOf(caller)
  const policy = Buffer.from(JSON.stringify({ expiration: Date.now() + 3600000, dir })).toString('base64')
  return { host: `${caller.origin}/oss`, accessid, policy, signature: sign(policy), callback: '', dir }
})
const keyAt = (url: string) => decodeURIComponent(new URL(url).pathname.replace('/oss/', ''))
answer(isOssFileExist, ({ url }) => storedFiles.has(keyAt(url)))
answer(deleteUrl, ({ fileUrl }, caller) => {
  if (keyAt(fileUrl).startsWith(dirOf(caller))) storedFiles.delete(keyAt(fileUrl))
})

interface Upload {
  key: string
  policy: string
  OSSAccessKeyId: string
  signature: string
  file: StoredFile
}
/** An upload to the storage host. The host doesn't know the users' logins, and only accepts a policy that the backend has signed. */
export const upload = declarePostEndpoint<Upload, string>('/oss')
answer(upload, ({ key, policy, OSSAccessKeyId, signature, file }, { token }) => {
  const refuse = (reason: string) => new RawAnswer({ reason }, 403)
  if (token) return refuse('an Authorization header beside a policy')
  if (OSSAccessKeyId !== accessid || signature !== sign(policy)) return refuse('the signature does not match')
  const granted = JSON.parse(Buffer.from(policy, 'base64').toString()) as { expiration: number; dir: string }
  if (granted.expiration < Date.now() || !key.startsWith(granted.dir)) return refuse('the policy does not cover this')
  storedFiles.set(key, file)
  return new RawAnswer({ Status: 'OK' }, 203)
})
allowVisitors(upload)

/** Uploads to the backend, which stores the files itself. */
export const backendUploadEndpoints = ['/inkvaleapi/common/ossUpload', '/yxvbapi/common/upload'].map(path =>
  declarePostEndpoint<{ file: StoredFile }, string>(path),
)
for (const relay of backendUploadEndpoints)
  answer(relay, ({ file }, caller) => {
    const key = `${dirOf(caller)}${randomUUID()}${/\.\w+$/.exec(file.name ?? '')?.[0] ?? ''}`
    storedFiles.set(key, file)
    return `${caller.origin}/oss/${key}`
  })
