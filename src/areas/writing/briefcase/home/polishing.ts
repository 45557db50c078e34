import { PolishingStatus, finalExpansionResultDetail } from '@/api/writing/briefcase'
import { createLongJob } from '@/services/longJobs/createLongJob'
import { inBackground } from '@/utils/calls/request'
import { pageUrl } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

/** The page that shows a polished text. */
export const getPolishedTextUrl = (id: Id) =>
  pageUrl('/pages_adhibition/highScoreHistoryDetail/highScoreHistoryDetail', { id, type: 1 })

/** Polishing a text. The phone stores the id of the job. The result is the address of the page with the polished text. */
export const polishing = createLongJob<Id, string>({
  name: 'polishingJob',
  title: '文稿润色',
  changes: ['documents', 'aiUses'],
  async follow({ job: id, poll }) {
    const { data } = await poll({
      ask: () => finalExpansionResultDetail({ id }, inBackground),
      every: 3000,
      // a refusal doesn't say whether the text is polished, so the request is repeated
      isRunning: answer =>
        answer.code !== 200 || (answer.data?.status ?? PolishingStatus.running) === PolishingStatus.running,
    })
    if (data.status !== PolishingStatus.done) throw new Error('润色失败')
    return getPolishedTextUrl(data.id)
  },
})
