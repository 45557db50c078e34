import { paintingLexiconHistoryInfo } from '@/api/studio/painting'
import { LONGEST_TIME } from '@/areas/studio/services/useWorkProgress'
import { createLongJob } from '@/services/longJobs/createLongJob'
import { inBackground } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import { toPrompts, type Prompt } from './usePromptHistory'

interface Recognition {
  id: Id
  /** The time at which the user has ordered the prompts, in ms. */
  start: number
}

/**
 * Deriving prompts from a picture. While the page is open, a socket brings the prompts earlier than the history, where this job looks for
 * them. The platform doesn't report a failure, so the job also ends when the prompts have not arrived in time.
 */
export const pictureRecognition = createLongJob<Recognition, Prompt[]>({
  name: 'picturePrompts',
  title: '图生词',
  changes: ['creations', 'points'],
  async follow({ job: { id, start }, poll }) {
    const { data } = await poll({
      ask: () => paintingLexiconHistoryInfo({ id }, inBackground),
      every: 5000,
      isRunning: answer => !answer.data?.responsePromptCn?.length && Date.now() - start < LONGEST_TIME,
    })
    if (!data?.responsePromptCn?.length) throw new Error('连接超时')
    return toPrompts(data.responsePromptCn, data.promptOriginal)
  },
})
