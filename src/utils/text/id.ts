/** The platform sends the same id as a number or as text. */
export type Id = string | number

/** Whether two ids name the same thing. One that is missing names nothing. */
export const sameId = (one: unknown, other: unknown) =>
  one !== undefined && one !== null && String(one) === String(other)
