import type { DocumentFormField } from '@/api/writing/briefcase'

/** What is written into a form, by `paramName`; a date in ms. */
export type FormValues = Record<string, string | number | undefined>
const DATE = 5

/** A new form begins with the first of each choice. */
export const firstValues = (fields: DocumentFormField[]): FormValues =>
  Object.fromEntries(fields.map(({ paramName, optionArray }) => [paramName, optionArray?.[0]?.value ?? '']))

const isEmpty = (value?: string | number) => value === undefined || value === null || value === ''
/** The place of the first compulsory field without a value; -1 once all have one. */
export const firstGap = (fields: DocumentFormField[], values: FormValues) =>
  fields.findIndex(({ isRequired, paramName }) => isRequired === 1 && isEmpty(values[paramName]))

/** A date that one has left alone follows one that was chosen. */
export function withDates(fields: DocumentFormField[], values: FormValues): FormValues {
  const dates = fields.filter(({ inputType }) => inputType === DATE).map(({ paramName }) => paramName)
  const chosen = dates.map(name => values[name]).find(Boolean)
  return { ...values, ...Object.fromEntries(dates.map(name => [name, values[name] || chosen])) }
}

/** As the platform takes them: an empty field sends its default, a date without one the present moment. */
export const sentValues = (fields: DocumentFormField[], values: FormValues) =>
  Object.fromEntries(
    fields.map(({ paramName, defaultValue, inputType }) => {
      const value = values[paramName]
      if (!isEmpty(value)) return [paramName, String(value)]
      return [paramName, defaultValue || (inputType === DATE ? Date.now() : '')]
    }),
  )
