/** The platform sends the same id as a number or as text. */
export type Id = string | number

/** Whether two ids name the same thing, also where one of them is missing. */
export const sameId = (one: unknown, other: unknown) => String(one) === String(other)
