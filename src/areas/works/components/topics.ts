const TOPIC = /(#[\u4e00-\u9fa5A-Za-z0-9]+)/

/** A blank ends each topic, so that one can write on behind it. */
export const spaceTopics = (text: string) =>
  text.replace(/(#[\u4e00-\u9fa5A-Za-z0-9]+)(?![\u4e00-\u9fa5A-Za-z0-9 ])/g, '$1 ')

/** A text with its topics in colour, as the editor takes it: nothing in it is read as markup. */
export const topicDelta = (text: string) => ({
  ops: text
    .split(TOPIC)
    .filter(Boolean)
    .map(insert => (TOPIC.test(insert) ? { insert, attributes: { color: '#3367f6' } } : { insert })),
})
