import { ref } from 'vue'
import { CheckedContentType, type ProofreadSentence, verifyPremium, verifyPremiumResult } from '@/api/writing/document'
import { returnUse } from '@/areas/writing/services/usePaidToolAccess'
import { createLongJob } from '@/services/longJobs/createLongJob'
import { useLongJob } from '@/services/longJobs/useLongJob'
import { inBackground } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import type { CheckedFile, useCorrections } from './useCorrections'

interface Check {
  id: string | number
  text: string
  document?: CheckedFile
  /** Whether the user has paid for this check. A document that a link has opened is checked without payment. */
  isPaid: boolean
}
const textCheck = createLongJob<Check, ProofreadSentence[]>({
  name: 'proofreading',
  title: '核校',
  changes: ['documents'],
  async follow({ job: { id, isPaid }, poll }) {
    const { code, data } = await poll({
      ask: () => verifyPremiumResult({ id }, inBackground),
      every: 1000,
      isRunning: answer => answer.code !== 200 && answer.code !== 2002,
    })
    if (code === 200) return data
    if (isPaid) returnUse('TEXT_CHECK', id)
    throw new Error('核校失败')
  },
})

/** Checks a text or a document, and shows the findings. */
export function useTextCheck({ text, file, show }: ReturnType<typeof useCorrections>) {
  const status = ref('')
  const { isRunning, run, begin } = useLongJob(textCheck, (findings, { id, text: checked, document }) => {
    text.value = checked
    status.value = findings ? '核校成功' : '核校失败'
    if (findings || (document && file.value)) show(id, findings ?? [], document)
  })
  /** Checks the typed text, or the given document. */
  const check = (isPaid: boolean, document?: CheckedFile) =>
    begin(async () => {
      const start = await verifyPremium(
        document
          ? { content: document.url, type: CheckedContentType.document, fileName: document.name }
          : { content: text.value, type: CheckedContentType.text },
      )
      const id = start.data?.id
      if (!id) throw start.code === 200 ? new Error('核校失败') : start
      return { id, text: text.value, document, isPaid }
    })
  return {
    status,
    isRunning,
    check,
    /** Checks the document of the link that has opened the page. If another check is still running, the user decides between the two. */
    async checkLinkedDocument(document: CheckedFile) {
      const runningCheck = isRunning.value ? run.value : undefined
      if (runningCheck?.job?.document?.url === document.url) return
      const question = { title: '提示', message: '上一次核校还没有完成，要放弃它，改为核校这个文件吗？' }
      if (runningCheck && !(await confirm({ ...question, confirmTxt: '核校文件', cancelTxt: '继续等待' }))) return
      runningCheck?.release()
      await check(false, document)
    },
  }
}
