import { computed } from 'vue'
import { type AiRobotInfo, findRobotByUserId, robotAnswerSet } from '@/api/messages/message'
import { isLost, type ApiResponse } from '@/utils/calls/request'
import { storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'

type Settings = Partial<AiRobotInfo>

interface Options {
  ask?: () => Promise<ApiResponse<AiRobotInfo>>
  /** What is said when a change has been saved. */
  done?: string
}

/** The user's own assistant. Who has none sees the settings empty. */
export function useRobot({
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

  /** Shows a change at once and puts the old values back when it is refused. */
  const save = (change: Settings) =>
    run(async () => {
      const shown = robot.value
      const { robotNumber } = shown
      if (!robotNumber) throw new Error('您还没有智能客服')
      const before = Object.fromEntries(Object.keys(change).map(key => [key, shown[key as keyof Settings]]))
      Object.assign(shown, change)
      try {
        const answer = await robotAnswerSet({ robotNumber, ...change })
        if (answer.code !== 200) throw answer
        toast(done)
        return true
      } catch (failure) {
        Object.assign(shown, before)
        if (isLost(failure)) void loaded.renew() // it may have been saved
        throw failure
      }
    })
  return { loaded, robot, busy, save }
}
