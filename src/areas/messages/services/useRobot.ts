import { computed } from 'vue'
import { type AiRobotInfo, findRobotByUserId, robotAnswerSet } from '@/api/messages/message'
import { accepted, isAnswerLost, type ApiResponse } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'

type Settings = Partial<AiRobotInfo>

interface Options {
  ask?: () => Promise<ApiResponse<AiRobotInfo>>
  /** The text that the user reads when a change has been saved. */
  done?: string
}

/** The settings of the user's own assistant. They are empty if he has none. */
export function useAssistantSettings({
  ask = () => findRobotByUserId({ userId: storedUser().userId ?? '' }),
  done = '设置成功',
}: Options = {}) {
  const loaded = useRecord(async () => {
    const answer = await ask()
    return { ...answer, code: 200, data: (answer.code === 200 && answer.data) || ({} as Settings) }
  })
  loaded.reload()
  const robot = computed<Settings>(() => loaded.record.value ?? {})
  const { busy, run } = useBusy()

  /** Saves a change of the settings, and shows it at once. If the platform refuses the change, the old settings are shown again. */
  const save = (change: Settings) =>
    run(async () => {
      const settings = robot.value
      const { robotNumber } = settings
      if (!robotNumber) throw new Error('您还没有智能客服')
      const formerValues = Object.fromEntries(Object.keys(change).map(key => [key, settings[key as keyof Settings]]))
      Object.assign(settings, change)
      try {
        await accepted(robotAnswerSet({ robotNumber, ...change }))
        loaded.keepRecord()
        toast(done)
        return true
      } catch (failure) {
        Object.assign(settings, formerValues)
        // the platform may have saved the change although its answer was lost, so the settings load again
        if (isAnswerLost(failure)) void loaded.renew()
        else loaded.keepRecord()
        throw failure
      }
    })
  return { loaded, robot, busy, save }
}
