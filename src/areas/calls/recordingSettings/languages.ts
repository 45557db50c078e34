const none = { value: '不翻译', id: '' }
const english = { value: '英语', id: 'en' }
const chinese = { value: '中文', id: 'cn' }

/** What can be spoken, and what each can be translated into. */
export const languages = [
  { id: 'cn', value: '中文', translateList: [none, english, { value: '日语', id: 'ja' }] },
  { id: 'en', value: '英语', translateList: [none, chinese] },
  { id: 'ja', value: '日语', translateList: [none, chinese] },
  { id: 'yue', value: '粤语', translateList: [] },
  { id: 'fspk', value: '中英文', translateList: [none, english, chinese] },
]

/** A price as one types it: two decimals, at most 100, not a bare 0. */
export function changeValue(typed: string) {
  const text = typed
    .replace(/[^\d.]/g, '')
    .replace(/\.{2,}/g, '.')
    .replace(/^0+(?=\.)/, '0')
    .replace(/^0+(?=[1-9])/, '')
  const price = /^\d+(\.\d{0,2})?/.exec(text)?.[0] ?? ''
  return Number(price) > 100 ? '100' : price === '0' ? '1' : price
}
