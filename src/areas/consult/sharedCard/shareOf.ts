function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Returns the key and the card of a share. A link has them as fields, a poster's code in the text `scene`. */
export function readSharedCardQuery({ key = '', cardId = '', scene = '' }: Record<string, string | undefined> = {}) {
  const pairs = decode(scene).split('&')
  const fieldOfCode = (name: string) => pairs.find(pair => pair.startsWith(`${name}=`))?.slice(name.length + 1)
  return { key: fieldOfCode('key') || key, cardId: cardId || fieldOfCode('cardId') || '' }
}
