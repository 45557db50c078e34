import dayjs from 'dayjs'

/** Returns the time when a notice was sent as text, such as "2024-03-01 星期五 09:05". */
export function formatNoticeTime(createTime?: string | null) {
  const time = dayjs(createTime ?? '')
  if (!time.isValid()) return ''
  return `${time.format('YYYY-MM-DD')} 星期${'日一二三四五六'[time.day()]} ${time.format('HH:mm')}`
}
