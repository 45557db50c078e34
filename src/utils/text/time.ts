import dayjs from 'dayjs'

export const timeFormat2 = (value: number | string | Date) => dayjs(value).format('YYYY-MM-DD HH:mm:ss')

/** When something was, in a row or a list of facts: to the minute if it is known, without the year while it is this one. */
export function rowTime(value?: number | string | Date | null) {
  const time = dayjs(value ?? NaN)
  const told = typeof value === 'string' && !/^\d{4}\D/.test(value) // "刚刚", "12-24"
  if (told || !time.isValid()) return String(value ?? '')
  const clock = typeof value === 'string' && !value.includes(':') ? '' : ' HH:mm'
  return time.format((time.isSame(dayjs(), 'year') ? 'MM-DD' : 'YYYY-MM-DD') + clock)
}

/** From the first second of a day, or of a month such as "2024-02", to the last one of another or of the same. */
export function dateBounds(from: string, to = from) {
  const unit = from.length > 7 ? 'day' : 'month'
  return {
    startTime: timeFormat2(dayjs(from).startOf(unit).valueOf()),
    endTime: timeFormat2(dayjs(to).endOf(unit).valueOf()),
  }
}

/** How long ago that was; after a month, the day. */
export function timeAgo(value: number | string | Date) {
  const minutes = dayjs().diff(value, 'minute')
  if (minutes < 5) return '刚刚'
  if (minutes < 60) return `${minutes}分钟前`
  if (minutes < 1440) return `${Math.floor(minutes / 60)}小时前`
  if (minutes < 43200) return `${Math.floor(minutes / 1440)}天前`
  return dayjs(value).format('MM月DD日')
}

/** Weekdays 1 to 7 as "周一至周三,周五"; the week does not wrap. */
export function convertDayOfWeeksToString(days: number[]) {
  const name = (day: number) => `周${'一二三四五六日'[day - 1]}`
  const runs: number[][] = []
  for (const day of [...days].sort((a, b) => a - b)) {
    const last = runs.at(-1)
    if (last?.at(-1) === day - 1) last.push(day)
    else runs.push([day])
  }
  return runs.map(run => (run.length > 1 ? `${name(run[0]!)}至${name(run.at(-1)!)}` : name(run[0]!))).join()
}

/** Minutes of consultation as whole hours and the rest. */
export function splitMinutes(total?: number | string | null) {
  const minutes = Math.max(Math.floor(Number(total) || 0), 0)
  return { hours: Math.floor(minutes / 60), minutes: minutes % 60 }
}
/** The same in words, without hours when there is none. */
export function minutesText(total?: number | string | null) {
  const { hours, minutes } = splitMinutes(total)
  return `${hours ? `${hours}小时` : ''}${minutes}分钟`
}
/** With hours always, as on a card. */
export function hoursText(total?: number | string | null) {
  const { hours, minutes } = splitMinutes(total)
  return `${hours}小时${minutes}分钟`
}

/** A length as a clock shows it: 3725 s are "62:05", `spaced` "62 : 05" and `hourless` "02:05". */
export function clockText(seconds: number, form?: 'spaced' | 'hourless') {
  const whole = Math.max(Math.floor(seconds) || 0, 0)
  const two = (part: number) => String(part).padStart(2, '0')
  const minutes = Math.floor(whole / 60)
  if (form === 'spaced') return `${minutes} : ${two(whole % 60)}`
  return `${two(form ? minutes % 60 : minutes)}:${two(whole % 60)}`
}
