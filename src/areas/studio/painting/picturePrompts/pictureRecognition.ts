import { paintingLexiconHistoryInfo } from '@/api/studio/painting'
import { createLongJob } from '@/services/longJobs/createLongJob'
import { inBackground } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import { toPrompts, type Prompt } from './usePromptHistory'

/**
 * Deriving prompts from a picture. The phone stores the id of the job. While the page is open, a socket brings the prompts earlier than the
 * history, where this job looks for them.
 */
export const pictureRecognition = createLongJob<Id, Prompt[]>({
  name: 'picturePrompts',
  title: '图生词',
  changes: ['creations', 'points'],
  async follow({ job: id, poll }) {
    const { data } = await poll({
      ask: () => paintingLexiconHistoryInfo({ id }, inBackground),
      every: 5000,
      isRunning: answer => !answer.data?.responsePromptCn?.length,
    })
    return toPrompts(data.responsePromptCn, data.promptOriginal)
  },
})
