/** A card's number as it stands on the card; a short one stays whole. */
export const inFours = (number: unknown) =>
  typeof number === 'string' && number.length >= 16
    ? number.replace(/\s/g, '').replace(/(.{4})(?=.)/g, '$1 ')
    : (number ?? '')
