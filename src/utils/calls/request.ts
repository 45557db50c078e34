import { env } from '@/env'
import { toRequestError } from '@/platform/failure'
import { toast } from '@/utils/state/toast'
import { reportFault } from './reportFault'
import { getToken, hasSignedOut, loginExpiry, TOKEN_REFUSED, UNAUTHORIZED } from './token'

export interface RequestOptions {
  /** The path after the service's prefix. `request` doesn't encode it. */
  url: string
  method?: 'GET' | 'POST' | 'PUT'
  data?: object | string
  header?: Record<string, string>
  /** Shows a loading cover. The caller must hide it. */
  showLoading?: boolean
  /** Whether a toast shows the platform's reason when it refuses the request. Without this option, the caller must show the reason. */
  toast?: boolean
  /** Whether a user whose login has expired (HTTP 401) is signed out without being asked to log in again. */
  hideLoginModal?: boolean
  /** Replaces the platform's address and the service's prefix. The request then doesn't contain the user's login. */
  baseUrl?: string
  responseType?: 'text' | 'arraybuffer'
  /** The longest time until the answer, in ms. The default is five minutes. */
  timeout?: number
  signal?: Signal
}
/**
 * Makes it possible to stop a request. Pass an empty object as the option `signal`. While the request is running, `signal.task?.abort()`
 * stops it.
 */
export interface Signal {
  task?: { abort: () => void }
}

/** The answer of the backend. `code` 200 is a success. There is always a `message`. */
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

/**
 * Whether a request failed without an answer from the platform. The platform may have carried it out all the same. A fault in the app's own
 * code is no lost answer.
 */
export const isAnswerLost = (outcome: unknown) =>
  !reportFault(outcome) && (outcome instanceof Error || (outcome as ApiResponse).code === undefined)

/** The option that shows a toast with the platform's reason when it refuses a request. */
export const withToast = { toast: true }
/** The option for requests in the background: when the login has expired, the user isn't asked to log in. */
export const inBackground = { hideLoginModal: true }

const FORM = 'application/x-www-form-urlencoded'

/** Returns the value of a header. The phone and the browser spell the names of headers differently. */
export const headerOf = (headers: Record<string, string> | undefined, name: string) =>
  Object.entries(headers ?? {}).find(([key]) => key.toLowerCase() === name.toLowerCase())?.[1]

/** Removes fields without a value. Otherwise, forms and queries would contain the words "undefined" and "null". */
const fields = (data: object) =>
  Object.fromEntries(
    Object.entries(data)
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => [name, value ?? '']),
  )

/** Returns an answer as a record. A few answers are only a list, which becomes the `data` of a successful answer. */
function recordOf(body: unknown) {
  if (Array.isArray(body)) return { code: 200, data: body }
  return (body && typeof body === 'object' ? body : {}) as Record<string, unknown>
}

/** Shows the user why the platform has refused a request. */
function toastRefusal({ code, data, message }: Record<string, unknown>) {
  if (code === 200 || code === 7003 || code === 7004) return // 200: success. 7003 and 7004: `usePaidToolAccess` opens its dialog.
  const hasData = data && (typeof data !== 'object' || Object.keys(data).length)
  const title = code === 500 ? '系统错误' : hasData && message
  if (title) toast(String(title))
}

/**
 * Sends a request to a service. Resolves with the backend's answer, whatever its `code` is. Rejects when there is no answer or the login
 * has expired.
 */
export function request<Data>(options: RequestOptions, basePath = '/inkvaleapi/'): Promise<ApiResponse<Data>> {
  const { url, method = 'GET', data, baseUrl, responseType, signal } = options
  const token = getToken()
  const sentAt = Date.now()
  const header = { ...options.header }
  const isAnonymous = !!(header.Authorization || baseUrl)
  if (!isAnonymous) header.Authorization = token && `bearer ${token}`
  const isSentAsFields = method === 'GET' || headerOf(header, 'content-type') === FORM
  if (options.showLoading) uni.showLoading({ title: '加载中', mask: true })

  return new Promise((resolve, reject) => {
    function fail(reason: unknown) {
      if (options.showLoading) uni.hideLoading()
      reject(reason)
    }
    const task = uni.request({
      url: baseUrl ? baseUrl + url : env.API_URL + basePath + url,
      method,
      data: data && typeof data === 'object' && isSentAsFields ? fields(data) : data,
      header,
      responseType,
      timeout: options.timeout ?? 300000,
      async success({ statusCode, data: body, header: headers }) {
        if (!isAnonymous && hasSignedOut(token)) return fail(UNAUTHORIZED)
        if (statusCode === 401) {
          if (options.showLoading) uni.hideLoading()
          if (!isAnonymous) await loginExpiry.expired(token, options.hideLoginModal ? undefined : sentAt)
          return reject(TOKEN_REFUSED)
        }
        const record = recordOf(body)
        if (statusCode === 500 || statusCode === 502)
          return fail(Object.assign(new Error('系统错误'), { code: statusCode }))
        // The gateway has waited too long for the platform's answer. The app handles this like a lost connection.
        if (statusCode > 500 && record.code === undefined) return fail(new Error('request:fail'))
        if (responseType === 'arraybuffer' && headerOf(headers, 'Content-Disposition'))
          return resolve({ statusCode, data: body, header: headers } as unknown as ApiResponse<Data>)
        resolve({
          ...record,
          message: record.message || record.error_description || '网络错误',
          header: headers,
        } as ApiResponse<Data>)
        if (options.toast) toastRefusal(record)
      },
      fail: failure => fail(!isAnonymous && hasSignedOut(token) ? UNAUTHORIZED : toRequestError(failure)),
    })
    if (signal) signal.task = task
  })
}

/** Awaits the answer to a request and returns its `data`. When the platform has refused the request, this throws the answer. */
export async function accepted<Data>(request: Promise<ApiResponse<Data>>) {
  const answer = await request
  if (answer.code !== 200) throw answer
  return answer.data
}
