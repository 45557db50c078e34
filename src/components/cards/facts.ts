export interface Fact {
  title: string
  value: string
  copy?: boolean
}
/** Removes empty entries from a list of facts, so that the caller can write `condition && { title, value }`. */
export const removeEmptyFacts = (rows: (Fact | false | 0 | '' | null | undefined)[]) =>
  rows.filter((row): row is Fact => !!row)
