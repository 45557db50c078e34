import { ref } from 'vue'
import type { RealtimeEvent } from './readLive'

interface LiveSentence {
  time: string
  text: string
  message_id?: string
  translateText?: string
  /** Whether this is a hint of the app, not a sentence that somebody has spoken. */
  isHint?: boolean
}

/** The sentences of a live recording, each with the time at which it was spoken. The translation of a sentence arrives a little later. */
export function useSpokenSentences(clock: () => string) {
  const textList = ref<LiveSentence[]>([])
  /** The index of the first sentence of the current recording. Sentences of earlier recordings stay on the screen. */
  let firstIndex = 0

  function addEvent({ name, header, transSentenceText, payload }: RealtimeEvent) {
    if (name === 'SentenceEnd')
      textList.value.push({ time: clock(), text: transSentenceText ?? '', message_id: header?.message_id })
    if (name !== 'ResultTranslated') return
    const sentence = textList.value.find(({ message_id }) => message_id === header?.source_message_id)
    if (sentence) sentence.translateText = payload?.translate_result?.[0]?.text
  }
  return {
    textList,
    addEvent,
    beginRecording() {
      firstIndex = textList.value.length
    },
    addHint: (time: string, text: string) => void textList.value.push({ time, text, isHint: true }),
    firstSentence: () => textList.value.slice(firstIndex).find(({ isHint }) => !isHint)?.text || '暂无文本记录',
  }
}
