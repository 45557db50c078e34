import { ref } from 'vue'
import { getShortReportList, getTodayShortReportTotal } from '@/api/partners/members'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'

const MINUTE = 60000

/**
 * News about the success of partners, which the page shows one by one, and a summary of today. The summary loads again every minute until
 * `stop` is called.
 */
export function usePartnerNews() {
  const texts = ref<string[]>([])
  const summary = ref('')
  let timesAtEnd = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  const startSummary = trackLatestRequest()

  async function loadTexts() {
    const answer = await getShortReportList(undefined, inBackground).catch(ignoreFailure)
    if (answer?.code !== 200 || !answer.data?.length) return
    texts.value = answer.data.map(({ content }) => content ?? '')
    timesAtEnd = 0
  }
  function stop() {
    startSummary() // if a request for the summary is still running, its answer will be ignored
    clearTimeout(timer)
  }
  async function loadSummary() {
    clearTimeout(timer)
    const isLatest = startSummary()
    const answer = await getTodayShortReportTotal(undefined, inBackground).catch(ignoreFailure)
    if (!isLatest() || answer?.code !== 200 || !answer.data?.length) return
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
    /**
     * To be called each time the page shows the next piece of news. When the last one is shown for the second time, the news loads again.
     */
    changIndex(index: number) {
      if (index === texts.value.length - 1 && ++timesAtEnd === 2) loadTexts()
    },
  }
}
