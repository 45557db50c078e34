import type { Ref } from 'vue'
import { SubscriptionStatus, addAppUserSubscribe, disAppuserSubscribe, packageSubscript } from '@/api/home/apps'
import { $addRecordFunction } from '@/services/session/behaviour'
import type { ApiResponse } from '@/utils/calls/request'
import { setMark, useMarks } from '@/utils/state/marks'
import { useToggle, type StateReader } from '@/utils/state/useToggle'
import type { Id } from '@/utils/text/id'
import { toast } from '@/utils/state/toast'

interface Options {
  /** The applications with the buttons. Their `subscribeId` changes with each subscription, also on other pages. */
  apps?: Ref<{ id: Id }[]>
  /** The data packages with the buttons. Their `subscriptionStatus` changes with each subscription, also on other pages. */
  packages?: Ref<{ labelId?: Id; infoDbNumber?: Id }[]>
  /** The time in ms after a tap during which further taps on the same thing are ignored. */
  rest?: number
  /** Whether the tap is also recorded when the platform refuses the subscription. */
  always?: boolean
  /** Loads the list or page again when the answer to a request was lost. */
  look: StateReader
}

/**
 * Returns two functions that subscribe or end a subscription: `app` for applications, `data` for data packages. `on` says whether the user
 * was subscribed before his tap. Both functions show a message and return whether the platform has made the change.
 */
export function useSubscription({ apps, packages, rest, always = false, look }: Options) {
  if (apps) useMarks(apps, ({ id }) => ({ subscribeId: `app/${id}` }))
  if (packages)
    useMarks(packages, ({ labelId, infoDbNumber = labelId }) => ({ subscriptionStatus: `package/${infoDbNumber}` }))
  const toggle = useToggle(rest)
  async function flip(
    targetId: Id,
    send: () => Promise<ApiResponse>,
    title: string,
    actionName: string,
    actionKey: string,
  ) {
    async function sendAndRecord() {
      const answer = await send()
      if (always || answer.code === 200) $addRecordFunction({ actionName, actionKey, targetId })
      return answer
    }
    const isDone = await toggle(targetId, sendAndRecord, look)
    if (isDone) toast(title)
    return isDone
  }
  return {
    async app(on: boolean, id: Id, cancelled = '取消成功') {
      const isDone = await (on
        ? flip(id, () => disAppuserSubscribe({ subscribeAppId: id }), cancelled, '取消订阅按钮', 'App-002')
        : flip(id, () => addAppUserSubscribe({ subscribeAppId: id }), '订阅成功', '订阅按钮', 'App-001'))
      if (isDone) setMark(`app/${id}`, on ? 0 : 1)
      return isDone
    },
    /**
     * Subscribes to a data package, or ends the subscription. `names` identifies the package in the request, `target` in the record of the
     * user's actions.
     */
    async data(
      on: boolean,
      target: Id,
      names: { id?: Id; infoDbName: string; infoDbNumber: Id },
      cancelled = '取消成功',
    ) {
      const status = on ? SubscriptionStatus.none : SubscriptionStatus.subscribed
      const send = () => packageSubscript({ ...names, status })
      const isDone = await (on
        ? flip(target, send, cancelled, '取消订阅资料', 'Datum-003')
        : flip(target, send, '订阅成功', '订阅资料', 'Datum-002'))
      if (isDone) setMark(`package/${names.infoDbNumber}`, status)
      return isDone
    },
  }
}
