import { env } from '@/env'
import { failureOf } from '@/platform/failure'
import { headerOf } from './request'
import { getToken, hasLeft, login, UNAUTHORIZED } from './token'
import { parseJson } from '@/utils/text/text'

type Headers = Record<string, string>
interface Options {
  baseURL?: string
  timeout?: number
  headers?: Headers
  /** Covers the page while the call runs. */
  pageLoading?: boolean
  params?: object | string
  signal?: Signal
}
interface Whole {
  headers: Headers
  data: unknown
  status: number
  statusText: string
}

export const isCancel = (error?: unknown) =>
  /fail abort|aborted/.test(String((error as { message?: unknown } | undefined)?.message ?? ''))

/** Aborts the last call it was given to. */
export class Signal {
  task: { abort: () => void } = { abort() {} }
  isCancel = isCancel
}

const FILES = [
  'application/octet-stream',
  'text/plain',
  'application/vnd.ms-excel',
  'application/vnd.openxmlformats-officedocument.presentationml.presentation',
]

/** Why an answer counts as a failure, or nothing. */
function refusal(status: number, body: Record<string, unknown>) {
  if (status >= 500) return '服务异常，请稍后重试'
  if ('code' in body && 'message' in body && body.code !== 200) return String(body.message || '网络错误')
  if ('error' in body && body.error_description) return String(body.error_description)
  if ('error' in body && 'status' in body && body.message) return String(body.message)
  return status >= 400 ? '网络错误' : ''
}

function send<Data>(
  method: 'GET' | 'POST' | 'PUT' | 'DELETE',
  path: string,
  data: object | string | undefined,
  options: Options = {},
) {
  const token = getToken()
  const sent = data ?? options.params
  if (options.pageLoading) uni.showLoading({ title: '加载中...', mask: true })
  return new Promise<Data>((resolve, reject) => {
    const task = uni.request({
      url: (options.baseURL || env.API_URL) + path,
      method,
      data: typeof sent === 'string' ? parseJson(sent, sent) : sent,
      header: { ...options.headers, Authorization: `bearer ${token}` },
      timeout: options.timeout ?? 600000,
      success({ statusCode: status, data: body, header: headers, errMsg }) {
        if (hasLeft(token)) return reject(UNAUTHORIZED)
        if (status < 400 && FILES.includes(headerOf(headers, 'Content-Type') ?? ''))
          return resolve({ headers, data: body, status, statusText: errMsg ?? '' } satisfies Whole as Data)
        if (status === 401) login.expired(token, 'open')
        const isRecord = !!body && typeof body === 'object'
        const reason = refusal(status, (isRecord ? body : {}) as Record<string, unknown>)
        if (reason) reject(new Error(reason))
        else if (isRecord) resolve(body as Data)
        else reject({ code: 500, message: '网络错误' }) // the page of a gateway: nobody knows whether the call has arrived
      },
      fail: failure =>
        reject(hasLeft(token) ? UNAUTHORIZED : { data: failure, code: 500, message: failureOf(failure) }),
      complete() {
        if (options.pageLoading) uni.hideLoading()
      },
    })
    if (options.signal) options.signal.task = task
  })
}

/** The client for long calls that a user may stop: full paths, ten minutes, and every failure is a rejection with its text. */
export const http = {
  get: <Data>(path: string, options?: Options) => send<Data>('GET', path, undefined, options),
  post: <Data>(path: string, data?: object | string, options?: Options) => send<Data>('POST', path, data, options),
  put: <Data>(path: string, data?: object | string, options?: Options) => send<Data>('PUT', path, data, options),
  delete: <Data>(path: string, data?: object | string, options?: Options) => send<Data>('DELETE', path, data, options),
  isCancel,
}
