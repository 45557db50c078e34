import { getPPTLogById, PptStatus } from '@/api/writing/ppt'
import { isPptRunning } from '@/areas/writing/ppt/pptRecord'
import { returnUse } from '@/areas/writing/services/usePaidToolAccess'
import { createLongJob } from '@/services/longJobs/createLongJob'
import { inBackground } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** The presentation that the user has ordered last. The phone stores its id. `progress.vue` shows its progress and opens it. */
export const presentation = createLongJob<Id>({
  name: 'presentation',
  title: 'PPT',
  changes: ['documents'],
  async follow({ job: id, poll }) {
    const { data } = await poll({
      ask: () => getPPTLogById({ id }, inBackground),
      every: 5000,
      isRunning: isPptRunning,
    })
    if (data?.status === PptStatus.failed) returnUse('AI_PPT', id)
  },
})
