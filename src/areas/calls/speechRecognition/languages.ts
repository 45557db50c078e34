/** The languages that the speech service understands and can translate into. */
export const speechLanguages = [
  { id: 'zh', value: '中文' },
  { id: 'en', value: '英语' },
  { id: 'ja', value: '日语' },
  { id: 'yue', value: '粤语' },
]
