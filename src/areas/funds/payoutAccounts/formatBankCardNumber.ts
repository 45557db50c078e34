/** Writes the number of a bank card in groups of four digits, as banks do. A text with fewer than 16 characters stays as it is. */
export const formatBankCardNumber = (number: unknown) =>
  typeof number === 'string' && number.length >= 16
    ? number.replace(/\s/g, '').replace(/(.{4})(?=.)/g, '$1 ')
    : (number ?? '')
