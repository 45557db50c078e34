import { ref } from 'vue'
import type { RealtimeEvent } from './readLive'

interface LiveSentence {
  time: string
  text: string
  message_id?: string
  translateText?: string
}

/** What has been said, each sentence with the time on the clock and, a little later, its translation. */
export function useSentences(clock: () => string) {
  const textList = ref<LiveSentence[]>([])
  /** Where the present recording begins. */
  let start = 0

  function take({ name, header, transSentenceText, payload }: RealtimeEvent) {
    if (name === 'SentenceEnd')
      textList.value.push({ time: clock(), text: transSentenceText ?? '', message_id: header?.message_id })
    if (name !== 'ResultTranslated') return
    const sentence = textList.value.find(({ message_id }) => message_id === header?.source_message_id)
    if (sentence) sentence.translateText = payload?.translate_result?.[0]?.text
  }
  return {
    textList,
    take,
    begin() {
      start = textList.value.length
    },
    first: () => textList.value[start]?.text || '暂无文本记录',
  }
}
