import dayjs from 'dayjs'
import { last } from 'es-toolkit'

export const timeFormat2 = (value: number | string | Date) => dayjs(value).format('YYYY-MM-DD HH:mm:ss')

/** Writes a time for lists: down to the minute, if the value contains one, and without the year if it is the current one. */
export function formatRowTime(value?: number | string | Date | null) {
  const time = dayjs(value ?? NaN)
  // Whether the platform has already formatted the time, such as "刚刚" or "12-24".
  const isWorded = typeof value === 'string' && !/^\d{4}\D/.test(value)
  if (isWorded || !time.isValid()) return String(value ?? '')
  const timeFormat = typeof value === 'string' && !value.includes(':') ? '' : ' HH:mm'
  return time.format((time.isSame(dayjs(), 'year') ? 'MM-DD' : 'YYYY-MM-DD') + timeFormat)
}

/** Returns the first and the last second of a period. `from` and `to` are days, or months such as "2024-02". */
export function getPeriodBounds(from: string, to = from) {
  const unit = from.length > 7 ? 'day' : 'month'
  return {
    startTime: timeFormat2(dayjs(from).startOf(unit).valueOf()),
    endTime: timeFormat2(dayjs(to).endOf(unit).valueOf()),
  }
}

/** Says how long ago a time was. For more than a month, returns the date. */
export function formatTimeAgo(value: number | string | Date) {
  const minutes = dayjs().diff(value, 'minute')
  if (minutes < 5) return '刚刚'
  if (minutes < 60) return `${minutes}分钟前`
  if (minutes < 1440) return `${Math.floor(minutes / 60)}小时前`
  if (minutes < 43200) return `${Math.floor(minutes / 1440)}天前`
  return dayjs(value).format('MM月DD日')
}

/** Writes weekdays, 1 to 7, as "周一至周三,周五". Sunday and Monday are never joined. */
export function convertDayOfWeeksToString(days: number[]) {
  const name = (day: number) => `周${'一二三四五六日'[day - 1]}`
  const runs: number[][] = []
  for (const day of [...days].sort((a, b) => a - b)) {
    const run = last(runs)
    if (run && last(run) === day - 1) run.push(day)
    else runs.push([day])
  }
  return runs.map(run => (run.length > 1 ? `${name(run[0]!)}至${name(last(run)!)}` : name(run[0]!))).join()
}

/** Splits minutes into hours and the remaining minutes. */
export function splitMinutes(total?: number | string | null) {
  const minutes = Math.max(Math.floor(Number(total) || 0), 0)
  return { hours: Math.floor(minutes / 60), minutes: minutes % 60 }
}
/** Writes minutes as hours and minutes, such as "1小时5分钟". Less than an hour has no hours. */
export function formatMinutes(total?: number | string | null) {
  const { hours, minutes } = splitMinutes(total)
  return `${hours ? `${hours}小时` : ''}${minutes}分钟`
}
/** Like `formatMinutes`, but always with hours: "0小时5分钟". */
export function formatHoursAndMinutes(total?: number | string | null) {
  const { hours, minutes } = splitMinutes(total)
  return `${hours}小时${minutes}分钟`
}

/** Writes seconds as minutes and seconds: 3725 becomes "62:05". `spaced` writes "62 : 05", `hourless` leaves out whole hours: "02:05". */
export function formatClock(seconds: number, form?: 'spaced' | 'hourless') {
  const wholeSeconds = Math.max(Math.floor(seconds) || 0, 0)
  const twoDigits = (part: number) => String(part).padStart(2, '0')
  const minutes = Math.floor(wholeSeconds / 60)
  if (form === 'spaced') return `${minutes} : ${twoDigits(wholeSeconds % 60)}`
  return `${twoDigits(form ? minutes % 60 : minutes)}:${twoDigits(wholeSeconds % 60)}`
}
