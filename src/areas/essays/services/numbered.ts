/** "材料1", "材料2" …, to choose from; the ids are their places. */
export const numbered = (name: string, { length }: { length: number }) =>
  Array.from({ length }, (_, id) => ({ id, value: `${name}${id + 1}` }))
