import { ref } from 'vue'
import { CheckedContentType, type ProofreadSentence, verifyPremium, verifyPremiumResult } from '@/api/writing/document'
import { returnUse } from '@/areas/writing/services/usePaidToolAccess'
import { createLongJob } from '@/services/longJobs/createLongJob'
import { useLongJob } from '@/services/longJobs/useLongJob'
import { inBackground } from '@/utils/calls/request'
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
  const { isRunning, begin } = useLongJob(textCheck, (findings, { id, text: checked, document }) => {
    text.value = checked
    status.value = findings ? '核校成功' : '核校失败'
    if (findings || (document && file.value)) show(id, findings ?? [], document)
  })
  return {
    status,
    isRunning,
    /** Checks the typed text, or the given document. */
    check: (isPaid: boolean, document?: CheckedFile) =>
      begin(async () => {
        const start = await verifyPremium(
          document
            ? { content: document.url, type: CheckedContentType.document, fileName: document.name }
            : { content: text.value, type: CheckedContentType.text },
        )
        const id = start.data?.id
        if (!id) throw start.code === 200 ? new Error('核校失败') : start
        return { id, text: text.value, document, isPaid }
      }),
  }
}
