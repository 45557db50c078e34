import { beforeEach, vi } from 'vitest'

interface SentRequest {
  url: string
  method: string
  data: unknown
  header: Record<string, string>
}
export type Answer = { statusCode?: number; data?: unknown; header?: Record<string, string> } | { errMsg: string }

/**
 * The simulated phone of the unit tests. It holds the values that the tested functions have stored, shown and sent. Tests replace `answer`,
 * which returns the platform's answer to a request.
 */
export const phone = {
  storage: new Map<string, unknown>(),
  toasts: [] as string[],
  modals: [] as string[],
  /** Whether the user agrees when he is asked a question. */
  agrees: false,
  /** How many loading covers are on the screen. */
  covers: 0,
  sent: [] as SentRequest[],
  answer: (_sent: SentRequest): Answer | Promise<Answer> => ({ data: { code: 200, data: null } }),
}

beforeEach(() => {
  Object.assign(phone, {
    storage: new Map(),
    toasts: [],
    modals: [],
    agrees: false,
    covers: 0,
    sent: [],
    answer: () => ({ data: { code: 200, data: null } }),
  })
  vi.stubGlobal('getCurrentPages', () => [])
  vi.stubGlobal('navigator', { onLine: true })
  vi.stubGlobal('uni', {
    getStorageSync: (key: string) => phone.storage.get(key) ?? '',
    setStorageSync: (key: string, value: unknown) => void phone.storage.set(key, value),
    removeStorageSync: (key: string) => void phone.storage.delete(key),
    getStorageInfoSync: () => ({ keys: [...phone.storage.keys()] }),
    clearStorageSync: () => phone.storage.clear(),
    reLaunch() {},
    $emit() {},
    getSystemInfoSync: () => ({ platform: 'android' }),
    getDeviceInfo: () => ({ platform: 'android' }),
    showToast: ({ title }: { title: string }) => void phone.toasts.push(title),
    showLoading: () => void phone.covers++,
    hideLoading: () => void (phone.covers = 0),
    showModal({ content, success }: { content: string; success: (answer: { confirm: boolean }) => void }) {
      phone.modals.push(content)
      success({ confirm: phone.agrees })
    },
    request({
      success,
      fail,
      complete,
      ...sent
    }: SentRequest & Record<'success' | 'fail' | 'complete', (answer: unknown) => void>) {
      phone.sent.push(sent)
      Promise.resolve(phone.answer(sent)).then(answer => {
        if ('errMsg' in answer) fail(answer)
        else success({ statusCode: 200, header: {}, ...answer })
        complete?.(answer)
      })
      return { abort() {} }
    },
  })
})
