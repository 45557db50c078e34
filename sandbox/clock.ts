/** Times in the platform's format. Sample data gets its times from `ago`, relative to today, so that it never looks outdated. */
import dayjs, { type ManipulateType } from 'dayjs'

export const formatTime = (time: dayjs.ConfigType) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')
export const now = () => formatTime(undefined)
const cachedTimes = new Map<string, string>()
/**
 * Returns a time in the past: `ago(3)` is three days ago. The time of the day is always the same for the same number of days, and lies
 * between 8:00 and 22:00. `ago(3, 'hour')` is between three and four hours ago, so that the rows of a list get different minutes.
 */
export function ago(amount: number, unit: ManipulateType = 'day') {
  // Each reset of the sample data calls this function thousands of times, so it must be fast: minutes are computed without dayjs, in the
  // time zone UTC+8, and days are cached.
  if (unit === 'minute') return new Date(Date.now() + 288e5 - amount * 6e4).toISOString().slice(0, 19).replace('T', ' ')
  if (unit !== 'day' || amount < 1) {
    const more = unit === 'hour' ? (amount * 17) % 60 : 0
    return formatTime(dayjs().subtract(amount, unit).subtract(more, 'minute'))
  }
  const day = `${new Date().toDateString()} ${amount}`
  return cachedTimes.get(day) ?? cachedTimes.set(day, onDay(amount)).get(day)!
}
function onDay(daysAgo: number) {
  const minutes = 480 + ((Math.floor(daysAgo) * 521) % 840)
  const time = dayjs().subtract(daysAgo, 'day').startOf('day')
  return formatTime(time.add(minutes * 60 + ((minutes * 7) % 60), 'second'))
}
/** Sorts the rows of a list by the time when they were created, the newest first. */
export const newestFirst = <Row extends { createTime?: string }>(rows: Row[]) =>
  [...rows].sort((one, other) => (other.createTime ?? '').localeCompare(one.createTime ?? ''))
/**
 * Returns a function that checks whether a row was created between `from` and `to`. Either of them may be missing. The app sends some times
 * without leading zeros.
 */
export function createdBetween(from?: string, to?: string) {
  const [first, last] = [from, to].map(text => (text ? formatTime(text.replace(/-/g, '/')) : ''))
  return ({ createTime }: { createTime: string }) => createTime >= first! && (!last || createTime <= last)
}
