import dayjs from 'dayjs'

/** Returns the first and the last day of the week that begins on `day`, as text. */
export const formatWeekLabel = (day: number | string) =>
  `${dayjs(day).format('YYYY/MM/DD')} - ${dayjs(day).add(6, 'day').format('MM/DD')}`
