const TOPIC = /(#[\u4e00-\u9fa5A-Za-z0-9]+)/

/** Adds a space after each topic, so that the text behind it doesn't become part of the topic. */
export const addSpaceAfterTopics = (text: string) =>
  text.replace(/(#[\u4e00-\u9fa5A-Za-z0-9]+)(?![\u4e00-\u9fa5A-Za-z0-9 ])/g, '$1 ')

/** Returns a text in the editor's format, with its topics in colour. The editor shows HTML in it as plain text. */
export const toEditorDelta = (text: string) => ({
  ops: text
    .split(TOPIC)
    .filter(Boolean)
    .map(insert => (TOPIC.test(insert) ? { insert, attributes: { color: '#3367f6' } } : { insert })),
})
