import dayjs from 'dayjs'

/**
 * The platform writes times as texts, such as "2026-01-31 20:00:00", by the clock in China. dayjs reads and writes them by the clock of the
 * phone, which can be in another time zone. So a moment of the phone's clock, such as `Date.now()`, must be converted before it is shown
 * beside the platform's times or compared with them.
 * @param moment in ms; the current time by default
 * @returns ms for which dayjs shows the time in China. `dayjs()` without an argument already does so.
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
