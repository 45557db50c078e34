import { onUnmounted, ref } from 'vue'
import { CheckedContent, verifyPremium, verifyPremiumResult } from '@/api/writing/document'
import { pollJob } from '@/utils/calls/pollJob'
import { draftKey } from '@/utils/calls/token'
import { confirm } from '@/utils/pages/confirm'
import { handover } from '@/store/handovers'
import { useCreep } from '@/areas/writing/services/useCreep'
import type { CheckedFile, useCorrections } from './useCorrections'

/** How many times a running check is asked for, once a second, before the user is asked whether he wants to go on waiting. */
const PATIENCE = 300
const waitOn = () => confirm({ title: '提示', message: '核校还没有结果，是否继续等待？', confirmTxt: '继续等待' })

interface Check {
  id: string | number
  text: string
  document?: CheckedFile
}
/** A check that was paid for: whoever leaves before its end finds it on return. */
const unfinished = () => handover<Check>(draftKey('proofreading'))

/** The check of a text or of a document, until its findings are shown. */
export function useTextCheck({ text, file, show }: ReturnType<typeof useCorrections>) {
  const status = ref('')
  const running = ref(false)
  const { value: progress, grow, end: rest } = useCreep()
  let left = false
  let job: { stop: () => void } | undefined
  onUnmounted(() => {
    left = true
    job?.stop()
  })

  async function ask(id: string | number) {
    let asked = 0
    const poll = pollJob({
      ask: () => verifyPremiumResult({ id }),
      every: 1000,
      judge({ code }) {
        if (code === 200) return 'done'
        return code === 2002 || ++asked === PATIENCE ? 'failed' : 'running'
      },
      onRunning: ({ code }) => code === 2001 && grow(),
    })
    job = poll
    return poll.end
  }
  /** Until the platform has said how it went; nothing once the page is left. */
  async function follow({ id, text: checked, document }: Check) {
    let { endState: how, answer } = await ask(id)
    while (how === 'failed' && answer?.code !== 2002) {
      const waits = await waitOn()
      if (left) return
      if (!waits) {
        unfinished().drop()
        throw new Error(document ? '请稍后在记录中查看结果' : 'cancel')
      }
      ;({ endState: how, answer } = await ask(id))
    }
    if (left) return
    if (how === 'stopped') throw new Error('登录已失效，请重新登录')
    unfinished().drop()
    text.value = checked
    if (how === 'failed') {
      status.value = '核校失败'
      if (document && file.value) show(id, [], document)
      throw new Error('核校失败')
    }
    status.value = '核校成功'
    show(id, answer!.data, document)
  }
  async function shown(work: () => Promise<unknown>) {
    running.value = true
    try {
      await work()
    } finally {
      running.value = false
      rest()
    }
  }

  return {
    status,
    running,
    progress,
    /** Checks the text, or this document. `started`: the platform has taken it on. */
    check: (started: () => void, document?: CheckedFile) =>
      shown(async () => {
        const start = await verifyPremium(
          document
            ? { content: document.url, type: CheckedContent.document, fileName: document.name }
            : { content: text.value, type: CheckedContent.text },
        )
        const id = start.data?.id
        if (!id) throw start.code === 200 ? new Error('核校失败') : start
        started()
        const check = { id, text: text.value, document }
        unfinished().put(check)
        if (!left) await follow(check)
      }),
    async resume() {
      const check = unfinished().read()
      if (check) await shown(() => follow(check))
    },
  }
}
