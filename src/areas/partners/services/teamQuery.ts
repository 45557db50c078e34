/** Flags travel as the words "true" and "false". */
export const isTrue = (value: unknown) => value === true || value === 'true'
