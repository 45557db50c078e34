/** The ending of a file's address in lower case, without what a signed address has behind it; empty when there is none. */
export const fileType = (address?: string | null) =>
  /\.(\w{1,8})$/.exec((address ?? '').replace(/[?#].*$/, '').replace(/^.*\//, ''))?.[1]?.toLowerCase() ?? ''

/** A file's name with the ending of its address, when it has none of its own. */
export function fileName(name: string | undefined, address: string) {
  const ending = fileType(address)
  const bare = name || '未命名文档'
  return ending && fileType(bare) !== ending ? `${bare}.${ending}` : bare
}
