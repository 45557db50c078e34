import { onUnmounted, ref } from 'vue'
import { verifyPremium, verifyPremiumResult } from '@/api/document'
import { pollJob } from '@/utils/calls/pollJob'
import { quiet, silent } from '@/utils/calls/request'
import { useCreep } from '@/areas/writing/services/useCreep'
import type { CheckedFile, useCorrections } from './useCorrections'

/** Questions to a running check, one a second, before its user is asked whether to wait on. */
const PATIENCE = 300
const waitOn = () =>
  new Promise<boolean>(resolve =>
    uni.showModal({
      title: '提示',
      content: '核校还没有结果，是否继续等待？',
      confirmText: '继续等待',
      success: ({ confirm }) => resolve(confirm),
      fail: () => resolve(false),
    }),
  )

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

  async function follow(id: string | number) {
    let asked = 0
    const poll = pollJob({
      ask: () => verifyPremiumResult({ id }, silent),
      every: 1000,
      judge: ({ code }) => (code === 200 ? 'done' : code === 2002 || ++asked === PATIENCE ? 'failed' : 'running'),
      onRunning: ({ code }) => code === 2001 && grow(),
    })
    job = poll
    return poll.end
  }
  /** Checks the text, or this document. `started`: the platform has taken it on. */
  async function check(started: () => void, document?: CheckedFile) {
    running.value = true
    try {
      const start = await verifyPremium(
        document ? { content: document.url, type: 2, fileName: document.name } : { content: text.value, type: 1 },
        quiet,
      )
      const id = start.data?.id
      if (!id) throw start.code === 200 ? new Error('核校失败') : start
      started()
      if (left) return
      let { how, answer } = await follow(id)
      while (how === 'failed' && answer?.code !== 2002) {
        if (!(await waitOn())) throw new Error(document ? '请稍后在记录中查看结果' : 'cancel')
        if (left) return
        ;({ how, answer } = await follow(id))
      }
      if (left) return
      if (how === 'stopped') throw new Error('登录已失效，请重新登录')
      if (how === 'failed') {
        status.value = '核校失败'
        if (document && file.value) show(id, [], document)
        throw new Error('核校失败')
      }
      status.value = '核校成功'
      show(id, answer!.data, document)
    } finally {
      running.value = false
      rest()
    }
  }

  return { status, running, progress, check }
}
