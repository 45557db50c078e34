/** Days such as "2026-3-5", as the finance lists write them; empty for none. */
export interface DateSpan {
  from: string
  to: string
}
export const noSpan = (): DateSpan => ({ from: '', to: '' })

/** One day alone is a span of its own. */
export const whole = ({ from, to }: DateSpan): DateSpan => ({ from: from || to, to: to || from })

/** For the backend: from the first second of a day to the last one of another; empty without a day. */
export function spanBounds(span: DateSpan) {
  const { from, to } = whole(span)
  return { startTime: from && `${from} 00:00:00`, endTime: to && `${to} 23:59:59` }
}
export function spanLabel(span: DateSpan, none: string) {
  const { from, to } = whole(span)
  return from ? `${from}至${to}` : none
}
