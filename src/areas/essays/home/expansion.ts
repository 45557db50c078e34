import { finalExpansionResult, getExpansionResultByExpandId, terminationExpansionResult } from '@/api/essays/expansion'
import { CheckedContentType, verifyPremium, verifyPremiumResult } from '@/api/writing/document'
import type { HighScoreJobResult } from '@/areas/essays/services/expansionResult'
import type { AnnotatedDocument } from '@/areas/essays/services/markedText'
import { useEssayCredits } from '@/areas/essays/services/useEssayCredits'
import { createLongJob } from '@/services/longJobs/createLongJob'
import { accepted, inBackground } from '@/utils/calls/request'
import { tellUser } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'
import { toCheckedSentences } from '@/utils/text/proofreading'
import { parseJson } from '@/utils/text/text'

interface Expansion {
  text: string
  areacode: Id
  /** The id of the proofreading. */
  recordId: Id
  /** Missing until the text is proofread and the user has paid for its expansion. */
  expandId?: Id
}
const { spend } = useEssayCredits()

/** The expansion of an essay. The platform first proofreads the essay, and then expands it. */
export const expansion = createLongJob<Expansion, HighScoreJobResult>({
  name: 'essayExpansion',
  title: '高分拓展',
  changes: ['documents', 'aiUses'],
  async follow(run) {
    const { text, areacode, recordId } = run.job
    const check = await run.poll({
      ask: () => verifyPremiumResult({ id: recordId }, inBackground),
      every: 1000,
      isRunning: answer => answer.code !== 200 && answer.code !== 2002,
    })
    if (check.code !== 200) throw new Error('核校失败')

    const stored = run.readStored()
    if (stored?.recordId !== recordId) throw new Error('cancel') // the user no longer waits for this job, or another window of the browser has ended it
    run.save(stored)
    if (!stored.expandId) {
      const request = { areacode, originalContent: text, verificationContent: text, vcRecordId: recordId }
      const order = await spend('高分拓展', () => finalExpansionResult(request), '历史记录', text)
      if (!order) throw new Error('cancel')
      if (order.code !== 200 || !order.data) throw order.code === 200 ? new Error('拓展失败') : order
      run.save({ ...run.job, expandId: order.data })
    }
    const expandId = run.job.expandId!
    const { code, data } = await run.poll({
      ask: () => getExpansionResultByExpandId({ expandId }, inBackground),
      every: 1000,
      isRunning: answer => answer.code === 2004,
    })
    if (code !== 200) throw new Error('拓展失败')
    const shenList = parseJson<AnnotatedDocument | null>(data, null)
    if (!shenList) throw new Error('暂无高分拓展结果')
    return { original: text, checkText: text, checkList: toCheckedSentences(check.data), shenList, recordId, expandId }
  },
})

/** Sends an essay to the platform. */
export const orderExpansion = (text: string, areacode: Id) =>
  expansion.begin(async () => {
    const check = await verifyPremium({ content: text, type: CheckedContentType.text })
    const recordId = check.data?.id
    if (!recordId) throw check.code === 200 ? new Error('核校失败') : check
    return { text, areacode, recordId }
  })

/** Cancels the expansion. The platform gives the credit back. */
export async function stopExpansion() {
  const { job, forget } = expansion.run.value ?? {}
  if (!job?.expandId) return
  await accepted(terminationExpansionResult({ expandId: job.expandId }))
  forget!()
  tellUser('已终止')
}
