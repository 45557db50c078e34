/** Times as the platform writes them. Whatever a sample needs of the past is made `ago`: nothing lies after today, and nothing grows old. */
import dayjs, { type ManipulateType } from 'dayjs'

export const writtenTime = (time: dayjs.ConfigType) => dayjs(time).format('YYYY-MM-DD HH:mm:ss')
export const now = () => writtenTime(undefined)
const known = new Map<string, string>()
/** On a day before today it is some time between morning and night, the same for the same day; hours ago it is not always the same minute. */
export function ago(amount: number, unit: ManipulateType = 'day') {
  // each new world asks for thousands of times: minutes on the platform's clock, and the same few days
  if (unit === 'minute') return new Date(Date.now() + 288e5 - amount * 6e4).toISOString().slice(0, 19).replace('T', ' ')
  if (unit !== 'day' || amount < 1) {
    const more = unit === 'hour' ? (amount * 17) % 60 : 0
    return writtenTime(dayjs().subtract(amount, unit).subtract(more, 'minute'))
  }
  const day = `${new Date().toDateString()} ${amount}`
  return known.get(day) ?? known.set(day, onDay(amount)).get(day)!
}
function onDay(daysAgo: number) {
  const minutes = 480 + ((Math.floor(daysAgo) * 521) % 840)
  const time = dayjs().subtract(daysAgo, 'day').startOf('day')
  return writtenTime(time.add(minutes * 60 + ((minutes * 7) % 60), 'second'))
}
/** For lists: what is new stands first, whatever its id. */
export const newestFirst = <Row extends { createTime?: string }>(rows: Row[]) =>
  [...rows].sort((one, other) => (other.createTime ?? '').localeCompare(one.createTime ?? ''))
/** What came between two times, either of which may be missing; the app writes some of them without zeros. */
export function between(from?: string, to?: string) {
  const [first, last] = [from, to].map(text => (text ? writtenTime(text.replace(/-/g, '/')) : ''))
  return ({ createTime }: { createTime: string }) => createTime >= first! && (!last || createTime <= last)
}
