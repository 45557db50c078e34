/**
 * The first and the last day of a period, as texts such as "2026-3-5". If a day isn't set, its text is empty. When the user chooses times
 * to the minute, the texts also contain the time.
 */
export interface DateSpan {
  from: string
  to: string
}
export const createEmptyDateSpan = (): DateSpan => ({ from: '', to: '' })

/** Completes a period of which only the first or the last day is set: the period is then this single day. */
export const fillInMissingDay = ({ from, to }: DateSpan): DateSpan => ({ from: from || to, to: to || from })

/**
 * Returns a period as the backend expects it: from the first second of its first day to the last second of its last day. Both are empty if
 * no day is set.
 */
export function toBackendPeriod(span: DateSpan) {
  const { from, to } = fillInMissingDay(span)
  return { startTime: from && `${from} 00:00:00`, endTime: to && `${to} 23:59:59` }
}
export function formatDateSpan(span: DateSpan, none: string) {
  const { from, to } = fillInMissingDay(span)
  return from ? `${from}至${to}` : none
}
