import type { ServiceDayGroup } from '@/api/consult'
import { convertDayOfWeeksToString } from '@/utils/text/time'

type Slot = ServiceDayGroup['businessHours'][number]

const DAYS = [1, 2, 3, 4, 5, 6, 7]
const WHOLE_DAY: Slot = { openTime: '00:00', closeTime: '23:59' }
const workday = (): Slot => ({ openTime: '09:00', closeTime: '18:00' })

export const MAX_TIME_SLOTS = 3

/** Returns the weekdays for which the consultant has not set any service times yet. */
export const getWeekdaysWithoutServiceTimes = (groups: ServiceDayGroup[]) =>
  DAYS.filter(day => !groups.some(({ dayOfWeeks }) => dayOfWeeks.includes(day)))

/** Creates a group of service times with these weekdays and the usual working hours. */
export const createDayGroup = (dayOfWeeks: number[]): ServiceDayGroup => ({ dayOfWeeks, businessHours: [workday()] })

export const isWholeDay = ({ businessHours: [slot, more] }: ServiceDayGroup) =>
  !more && slot?.openTime === WHOLE_DAY.openTime && slot.closeTime === WHOLE_DAY.closeTime

export const getDefaultTimeSlots = (wholeDay: boolean): Slot[] => [wholeDay ? { ...WHOLE_DAY } : workday()]

/** Returns the hours that the time picker offers for the start and for the end of a time slot. */
export function getSelectableHours({ openTime, closeTime }: Slot) {
  const [open, close] = [openTime, closeTime].map(time => time.split(':').map(Number)) as [number[], number[]]
  return {
    start: { minHour: 0, maxHour: close[1] ? close[0]! : Math.max(close[0]! - 1, 0) },
    end: { minHour: open[1] === 59 ? Math.min(open[0]! + 1, 23) : open[0]!, maxHour: 23 },
  }
}

/**
 * Returns what is wrong with the service times of some weekdays; an empty text if they are valid. Two time slots mustn't even touch: if one
 * ends at 12:00, the next can't begin at 12:00.
 */
export function findServiceTimeProblem({ businessHours: slots }: ServiceDayGroup) {
  if (slots.some(({ openTime, closeTime }) => openTime >= closeTime)) return '结束时间必须晚于开始时间'
  const meet = (a: Slot, b: Slot) => a !== b && a.openTime <= b.closeTime && b.openTime <= a.closeTime
  return slots.some(a => slots.some(b => meet(a, b))) ? '工作时段时间不能有重复' : ''
}

/**
 * Returns a group of service times as it is stored and sent: its weekdays in order, and with `timeStr`, which describes the group to users.
 */
export function addTimeSummary({ dayOfWeeks, businessHours }: ServiceDayGroup): Required<ServiceDayGroup> {
  const hours = businessHours.map(({ openTime, closeTime }) => `${openTime}-${closeTime}`).join()
  return {
    dayOfWeeks: [...dayOfWeeks].sort((a, b) => a - b),
    businessHours,
    timeStr: `${convertDayOfWeeksToString(dayOfWeeks)}  ${hours}`,
  }
}
