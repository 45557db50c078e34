export const MAX_TOPICS = 5

/** Each "#" with the word behind it. */
export const topicsOf = (text: string) => text.match(/#[\u4E00-\u9FA5\w]+/g) ?? []

/** What the field holds: as typed, or the first five topics when there are more. */
export function withinLimit(text: string) {
  const topics = topicsOf(text)
  return topics.length > MAX_TOPICS ? topics.slice(0, MAX_TOPICS).join('') : text
}
