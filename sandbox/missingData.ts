/**
 * The data that a test removes from the platform's answers, to check how the app copes without them. `answers`: each answer is `null`.
 * `fields`: the records in the answers only keep their ids, types and codes.
 */
export type MissingData = 'answers' | 'fields'

const KEPT_FIELDS = /id$|^id|type$|code$|^(data|total|records|code)$/i

function emptyFields(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(emptyFields)
  if (!value || typeof value !== 'object') return value
  return Object.fromEntries(
    Object.entries(value).map(([name, field]) => [name, KEPT_FIELDS.test(name) ? emptyFields(field) : null]),
  )
}

export const removeData = (data: unknown, gaps: MissingData) => (gaps === 'answers' ? null : emptyFields(data))
