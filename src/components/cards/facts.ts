export interface Fact {
  title: string
  value: string
  copy?: boolean
}
/** The facts that a record has. */
export const knownFacts = (rows: (Fact | false | 0 | '' | null | undefined)[]) =>
  rows.filter((row): row is Fact => !!row)
