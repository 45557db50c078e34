// The platform writes times as texts, such as "2026-01-31 20:00:00", by the clock in China. dayjs reads and writes texts by the clock of
// the phone, which can be in another time zone. So this file makes `dayjs()` return the current time in China.
import dayjs from 'dayjs'

/**
 * Returns the current time of the platform's clock, so that it can be shown beside the platform's times and compared with them. `dayjs()`
 * without an argument returns it, too.
 * @param moment another time of the phone's clock, in ms
 */
export function platformTime(moment?: number | null) {
  const china = new Date((moment ?? Date.now()) + 8 * 3600000)
  return new Date(
    china.getUTCFullYear(),
    china.getUTCMonth(),
    china.getUTCDate(),
    china.getUTCHours(),
    china.getUTCMinutes(),
    china.getUTCSeconds(),
    china.getUTCMilliseconds(),
  ).getTime()
}

interface Parser {
  parse: (this: unknown, config: { date?: unknown }) => void
}
dayjs.extend((_, { prototype }) => {
  const { parse } = prototype as unknown as Parser
  ;(prototype as unknown as Parser).parse = function (config) {
    parse.call(this, config.date === undefined ? { ...config, date: platformTime() } : config)
  }
})
