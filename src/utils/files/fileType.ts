/** Returns the extension of a file's address in lower case, or an empty text. It ignores the query of the address. */
export const getFileExtension = (address?: string | null) =>
  /\.(\w{1,8})$/.exec((address ?? '').replace(/[?#].*$/, '').replace(/^.*\//, ''))?.[1]?.toLowerCase() ?? ''

/** Adds the extension of the file's address to the file's name, unless the name already ends with it. */
export function withExtension(name: string | undefined, address: string) {
  const extension = getFileExtension(address)
  const givenName = name || '未命名文档'
  return extension && getFileExtension(givenName) !== extension ? `${givenName}.${extension}` : givenName
}
