/** What the platform leaves empty: whole answers, or every field of the records in them but the ones that name or sort them. */
export type Gaps = 'answers' | 'fields'

const KEPT = /id$|^id|type$|code$|^(data|total|records|code)$/i

function hollow(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(hollow)
  if (!value || typeof value !== 'object') return value
  return Object.fromEntries(
    Object.entries(value).map(([name, field]) => [name, KEPT.test(name) ? hollow(field) : null]),
  )
}

export const leaveOut = (data: unknown, gaps: Gaps) => (gaps === 'answers' ? null : hollow(data))
