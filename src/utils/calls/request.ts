import { env } from '@/env'
import { failureOf } from '@/platform/failure'
import { toast } from '@/utils/state/toast'
import { getToken, hasLeft, login, REFUSED, UNAUTHORIZED } from './token'

export interface RequestOptions {
  /** The path after the service prefix, appended as it is. */
  url: string
  method?: 'GET' | 'POST' | 'PUT'
  data?: object | string
  header?: Record<string, string>
  /** Covers the page until the caller hides the cover. */
  showLoading?: boolean
  /** The request itself tells a refusal, for a caller that says nothing of it. */
  toast?: boolean
  /** HTTP 401 signs out without asking for a login. */
  hideLoginModal?: boolean
  /** Replaces the platform's address and the prefix; such a call carries no login. */
  baseUrl?: string
  responseType?: 'text' | 'arraybuffer'
  /** In ms; five minutes without it. */
  timeout?: number
  signal?: Signal
}
/** Receives the running request, so that the caller can abort it: `signal.task?.abort()`. */
export interface Signal {
  task?: { abort: () => void }
}

/** What the backend says: `code` 200 is success; `message` is always there. */
export interface ApiResponse<Data = unknown> {
  code?: number
  data: Data
  message: string
  header?: Record<string, string>
}
export interface PageQuery {
  page: number
  limit: number
}
export interface PageResult<Row> {
  data: Row[]
  total: number
}

/** Whether a call ended without the platform's word: it may have been done all the same. */
export const isLost = (outcome: unknown) => outcome instanceof Error || (outcome as ApiResponse).code === undefined

/** For callers that leave the telling of a refusal to the request. */
export const withToast = { toast: true }
/** For calls that nobody waits for: they ask for no login. */
export const silent = { hideLoginModal: true }

const FORM = 'application/x-www-form-urlencoded'

/** Header names differ in case between the platforms. */
export const headerOf = (headers: Record<string, string> | undefined, name: string) =>
  Object.entries(headers ?? {}).find(([key]) => key.toLowerCase() === name.toLowerCase())?.[1]

/** Form fields and query values without a value would travel as the words "undefined" and "null". */
const fields = (data: object) =>
  Object.fromEntries(
    Object.entries(data)
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => [name, value ?? '']),
  )

/** A few answers are a bare list: it stands for their `data`. */
function recordOf(body: unknown) {
  if (Array.isArray(body)) return { code: 200, data: body }
  return (body && typeof body === 'object' ? body : {}) as Record<string, unknown>
}

/** What the request itself says of a refusal. */
function toastRefusal({ code, data, message }: Record<string, unknown>) {
  if (code === 200 || code === 7003 || code === 7004) return // the last two: the points gate shows its dialog
  const filled = data && (typeof data !== 'object' || Object.keys(data).length)
  const title = code === 500 ? '系统错误' : filled && message
  if (title) toast(String(title))
}

/** Sends one call under a service prefix and resolves with the backend's envelope, whatever its `code`. */
export function request<Data>(options: RequestOptions, basePath = '/inkvaleapi/'): Promise<ApiResponse<Data>> {
  const { url, method = 'GET', data, baseUrl, responseType, signal } = options
  const token = getToken()
  const header = { ...options.header }
  const anonymous = !!(header.Authorization || baseUrl)
  if (!anonymous) header.Authorization = token && `bearer ${token}`
  const inFields = method === 'GET' || headerOf(header, 'content-type') === FORM
  if (options.showLoading) uni.showLoading({ title: '加载中', mask: true })

  return new Promise((resolve, reject) => {
    function refuse(reason: unknown) {
      if (options.showLoading) uni.hideLoading()
      reject(reason)
    }
    const task = uni.request({
      url: baseUrl ? baseUrl + url : env.API_URL + basePath + url,
      method,
      data: data && typeof data === 'object' && inFields ? fields(data) : data,
      header,
      responseType,
      timeout: options.timeout ?? 300000,
      async success({ statusCode, data: body, header: headers }) {
        if (!anonymous && hasLeft(token)) return refuse(UNAUTHORIZED)
        if (statusCode === 401) {
          if (options.showLoading) uni.hideLoading()
          if (!anonymous) await login.expired(token, !options.hideLoginModal)
          return reject(REFUSED)
        }
        const record = recordOf(body)
        if (statusCode === 500 || statusCode === 502)
          return refuse(Object.assign(new Error('系统错误'), { code: statusCode }))
        // a gateway that has given up waiting tells no more than a broken line
        if (statusCode > 500 && record.code === undefined) return refuse(new Error('request:fail'))
        if (responseType === 'arraybuffer' && headerOf(headers, 'Content-Disposition'))
          return resolve({ statusCode, data: body, header: headers } as unknown as ApiResponse<Data>)
        resolve({
          ...record,
          message: record.message || record.error_description || '网络错误',
          header: headers,
        } as ApiResponse<Data>)
        if (options.toast) toastRefusal(record)
      },
      fail: failure => refuse(!anonymous && hasLeft(token) ? UNAUTHORIZED : failureOf(failure)),
    })
    if (signal) signal.task = task
  })
}
