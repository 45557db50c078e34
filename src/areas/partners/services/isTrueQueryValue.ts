/** For the query of a page: addresses contain a boolean as the text "true" or "false". */
export const isTrueQueryValue = (value: unknown) => value === true || value === 'true'
