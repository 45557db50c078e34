import { expect, test } from 'vitest'
import { formatNoticeTime } from '@/areas/team/notices/noticeTime'

test.each([
  ['2024-03-01 09:05:00', '2024-03-01 星期五 09:05'],
  ['2024-03-03 00:00:59', '2024-03-03 星期日 00:00'],
  [null, ''],
])('a notice of %s is dated "%s"', (createTime, text) => expect(formatNoticeTime(createTime)).toBe(text))
