export const MAX_TOPICS = 5

/** Returns the topics in a text: each "#" with the word after it. */
export const topicsOf = (text: string) => text.match(/#[\u4E00-\u9FA5\w]+/g) ?? []

/**
 * If the text contains more than five topics, returns only the first five, without any other words. Otherwise returns the text unchanged.
 */
export function limitTopics(text: string) {
  const topics = topicsOf(text)
  return topics.length > MAX_TOPICS ? topics.slice(0, MAX_TOPICS).join('') : text
}
