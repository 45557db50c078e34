function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/**
 * Returns `key` and `cardId` from the address of a shared card. A link has them as separate parameters. The QR code of a poster has both in
 * the parameter `scene`.
 */
export function readSharedCardQuery({ key = '', cardId = '', scene = '' }: Record<string, string | undefined> = {}) {
  const pairs = decode(scene).split('&')
  const fieldOfCode = (name: string) => pairs.find(pair => pair.startsWith(`${name}=`))?.slice(name.length + 1)
  return { key: fieldOfCode('key') || key, cardId: cardId || fieldOfCode('cardId') || '' }
}
