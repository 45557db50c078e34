import type { DocumentFormField } from '@/api/writing/briefcase'

/** The values of a form, by the `paramName` of each field. Dates are in ms. */
export type FormValues = Record<string, string | number | undefined>
const DATE = 5

/** Returns the first values of a new form. In a field with options, the first option is chosen. */
export const getInitialValues = (fields: DocumentFormField[]): FormValues =>
  Object.fromEntries(fields.map(({ paramName, optionArray }) => [paramName, optionArray?.[0]?.value ?? '']))

const isEmpty = (value?: string | number) => value === undefined || value === null || value === ''
/** Returns the index of the first required field without a value; -1 when all of them have one. */
export const findMissingField = (fields: DocumentFormField[], values: FormValues) =>
  fields.findIndex(({ isRequired, paramName }) => isRequired === 1 && isEmpty(values[paramName]))

/**
 * Returns the values with a date in each date field: dates that the user hasn't chosen take the value of the first date that he has chosen.
 */
export function fillDates(fields: DocumentFormField[], values: FormValues): FormValues {
  const dates = fields.filter(({ inputType }) => inputType === DATE).map(({ paramName }) => paramName)
  const chosen = dates.map(name => values[name]).find(Boolean)
  return { ...values, ...Object.fromEntries(dates.map(name => [name, values[name] || chosen])) }
}

/** Returns the values as the platform expects them. An empty field is sent with its default value, an empty date with the present time. */
export const toRequestValues = (fields: DocumentFormField[], values: FormValues) =>
  Object.fromEntries(
    fields.map(({ paramName, defaultValue, inputType }) => {
      const value = values[paramName]
      if (!isEmpty(value)) return [paramName, String(value)]
      return [paramName, defaultValue || (inputType === DATE ? Date.now() : '')]
    }),
  )
