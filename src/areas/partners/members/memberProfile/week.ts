import dayjs from 'dayjs'

/** The week that begins on a day, as its chart is headed. */
export const weekLabel = (day: number | string) =>
  `${dayjs(day).format('YYYY/MM/DD')} - ${dayjs(day).add(6, 'day').format('MM/DD')}`
