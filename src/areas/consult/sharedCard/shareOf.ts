function decoded(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Key and card of a share, from the link's own fields or from the text in a poster's code. */
export function shareOf({ key = '', cardId = '', scene = '' }: Record<string, string | undefined> = {}) {
  const pairs = decoded(scene).split('&')
  const coded = (name: string) => pairs.find(pair => pair.startsWith(`${name}=`))?.slice(name.length + 1)
  return { key: coded('key') || key, cardId: cardId || coded('cardId') || '' }
}
