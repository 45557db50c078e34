/** Returns the options "材料1", "材料2" and so on for `Chips`. Their ids are indexes, counted from 0. */
export const createNumberedOptions = (name: string, { length }: { length: number }) =>
  Array.from({ length }, (_, id) => ({ id, value: `${name}${id + 1}` }))
