import dayjs from 'dayjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { formatSentTime } from '@/services/messages/chatRecords'
import { platformTime } from '@/utils/text/platformTime'
import { formatTimeAgo, timeFormat2 } from '@/utils/text/time'

beforeEach(() => vi.useFakeTimers({ now: Date.UTC(2026, 0, 31, 17), toFake: ['Date'] })) // 1:00 of the next day in China
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

test.each(['America/New_York', 'Asia/Shanghai', 'Pacific/Auckland'])(
  'on a phone in the time zone %s, new times are written as the platform writes them, and its times have the right age',
  name => {
    vi.stubEnv('TZ', name)
    expect(timeFormat2(platformTime())).toBe('2026-02-01 01:00:00')
    expect(dayjs().format('YYYY-MM-DD')).toBe('2026-02-01')
    expect(formatSentTime('2026-02-01 00:59:00')).toBe('00:59')
    expect(formatTimeAgo('2026-01-31 23:00:00')).toBe('2小时前')
  },
)
