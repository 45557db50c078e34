/**
 * Encodes the characters of a web address that an iPhone can't read, such as Chinese letters and spaces. Browsers and Android do the same
 * by themselves. What is already encoded stays as it is.
 */
export const encodeAddress = (address: string) =>
  address.replace(/%(?![\da-f]{2})|[^!#-;=?-[\]_a-z~]+/gi, encodeURIComponent)
