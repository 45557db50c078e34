export const MAX_TOPICS = 5

/** Returns the topics in a text: each "#" with the word after it. */
export const topicsOf = (text: string) => text.match(/#[\u4E00-\u9FA5\w]+/g) ?? []

/** Returns the text without the topics after the first five. A text with up to five topics stays as it is. */
export function limitTopics(text: string) {
  const topics = topicsOf(text)
  return topics.length > MAX_TOPICS ? topics.slice(0, MAX_TOPICS).join('') : text
}
