/** An id of a record. The platform sends the same id sometimes as a number and sometimes as text. */
export type Id = string | number

/** Compares two ids as text. A missing id equals no other, not even another missing one. */
export const sameId = (one: unknown, other: unknown) =>
  one !== undefined && one !== null && String(one) === String(other)
