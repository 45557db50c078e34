import { onUnmounted, ref } from 'vue'
import { CheckedContentType, verifyPremium, verifyPremiumResult } from '@/api/writing/document'
import { pollJob } from '@/utils/calls/pollJob'
import { getUserStorageKey } from '@/utils/calls/token'
import { confirm } from '@/utils/pages/confirm'
import { createHandover } from '@/store/handovers'
import { useEstimatedProgress } from '@/areas/writing/services/useEstimatedProgress'
import type { CheckedFile, useCorrections } from './useCorrections'

/** The number of requests for the result, one each second, after which the app asks the user whether he wants to go on waiting. */
const REQUESTS_BEFORE_QUESTION = 300
const confirmWaiting = () =>
  confirm({ title: '提示', message: '核校还没有结果，是否继续等待？', confirmTxt: '继续等待' })

interface Check {
  id: string | number
  text: string
  document?: CheckedFile
}
/**
 * The running check, for which the user has paid. When he leaves the page before the check has ended, the page continues with it on his
 * return.
 */
const unfinished = () => createHandover<Check>(getUserStorageKey('proofreading'))

/** Checks a text or a document, and shows the findings. */
export function useTextCheck({ text, file, show }: ReturnType<typeof useCorrections>) {
  const status = ref('')
  const running = ref(false)
  const { value: progress, grow, end: resetProgress } = useEstimatedProgress()
  let hasLeft = false
  let job: { stop: () => void } | undefined
  onUnmounted(() => {
    hasLeft = true
    job?.stop()
  })

  async function pollResult(id: string | number) {
    let requestCount = 0
    const poll = pollJob({
      ask: () => verifyPremiumResult({ id }),
      every: 1000,
      judge({ code }) {
        if (code === 200) return 'done'
        return code === 2002 || ++requestCount === REQUESTS_BEFORE_QUESTION ? 'failed' : 'running'
      },
      onRunning: ({ code }) => code === 2001 && grow(),
    })
    job = poll
    return poll.end
  }
  /** Waits until the check has ended, and shows its findings. When the user has left the page, nothing is shown. */
  async function follow({ id, text: checked, document }: Check) {
    let { endState, answer } = await pollResult(id)
    while (endState === 'failed' && answer?.code !== 2002) {
      const isWaiting = await confirmWaiting()
      if (hasLeft) return
      if (!isWaiting) {
        unfinished().drop()
        throw new Error(document ? '请稍后在记录中查看结果' : 'cancel')
      }
      ;({ endState, answer } = await pollResult(id))
    }
    if (hasLeft) return
    if (endState === 'stopped') throw new Error('登录已失效，请重新登录')
    unfinished().drop()
    text.value = checked
    if (endState === 'failed') {
      status.value = '核校失败'
      if (document && file.value) show(id, [], document)
      throw new Error('核校失败')
    }
    status.value = '核校成功'
    show(id, answer!.data, document)
  }
  async function withProgress(work: () => Promise<unknown>) {
    running.value = true
    try {
      await work()
    } finally {
      running.value = false
      resetProgress()
    }
  }

  return {
    status,
    running,
    progress,
    /** Checks the typed text, or the given document. `onStarted` is called when the platform has accepted it. */
    check: (onStarted: () => void, document?: CheckedFile) =>
      withProgress(async () => {
        const start = await verifyPremium(
          document
            ? { content: document.url, type: CheckedContentType.document, fileName: document.name }
            : { content: text.value, type: CheckedContentType.text },
        )
        const id = start.data?.id
        if (!id) throw start.code === 200 ? new Error('核校失败') : start
        onStarted()
        const check = { id, text: text.value, document }
        unfinished().put(check)
        if (!hasLeft) await follow(check)
      }),
    async resume() {
      const check = unfinished().read()
      if (check) await withProgress(() => follow(check))
    },
  }
}
