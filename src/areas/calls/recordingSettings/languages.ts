const none = { value: '不翻译', id: '' }
const english = { value: '英语', id: 'en' }
const chinese = { value: '中文', id: 'cn' }

/** The languages of a recording, and the languages that each can be translated into. */
export const recordingLanguages = [
  { id: 'cn', value: '中文', translateList: [none, english, { value: '日语', id: 'ja' }] },
  { id: 'en', value: '英语', translateList: [none, chinese] },
  { id: 'ja', value: '日语', translateList: [none, chinese] },
  { id: 'yue', value: '粤语', translateList: [] },
  { id: 'fspk', value: '中英文', translateList: [none, english, chinese] },
]
