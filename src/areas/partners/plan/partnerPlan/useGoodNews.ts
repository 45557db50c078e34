import { ref } from 'vue'
import { getShortReportList, getTodayShortReportTotal } from '@/api/partners/members'
import { silent } from '@/utils/calls/request'

const MINUTE = 60000

/** What partners have achieved, one text after the other, and a summary of today that is new each minute while somebody looks. */
export function useGoodNews() {
  const texts = ref<string[]>([])
  const summary = ref('')
  let passes = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let turn = 0

  async function loadTexts() {
    const answer = await getShortReportList(undefined, silent).catch(() => undefined)
    if (answer?.code !== 200 || !answer.data?.length) return
    texts.value = answer.data.map(({ content }) => content ?? '')
    passes = 0
  }
  function stop() {
    turn++
    clearTimeout(timer)
  }
  async function loadSummary() {
    stop()
    const mine = turn
    const answer = await getTodayShortReportTotal(undefined, silent).catch(() => undefined)
    if (mine !== turn || answer?.code !== 200 || !answer.data?.length) return
    summary.value = answer.data.map(({ content }) => content ?? '').join('，')
    timer = setTimeout(loadSummary, MINUTE)
  }
  return {
    texts,
    summary,
    start() {
      loadTexts()
      loadSummary()
    },
    stop,
    /** The list is asked for again when its last text comes for the second time. */
    changIndex(place: number) {
      if (place === texts.value.length - 1 && ++passes === 2) loadTexts()
    },
  }
}
