import type { Ref } from 'vue'
import { SubscriptionStatus, addAppUserSubscribe, disAppuserSubscribe, packageSubscript } from '@/api/home/apps'
import { $addRecordFunction } from '@/services/session/behaviour'
import { requireLogin } from '@/services/works/useWorkActions'
import type { ApiResponse } from '@/utils/calls/request'
import { showMarks, useMarks, type MarkedThing } from '@/utils/state/marks'
import { useToggle, type StateReader } from '@/utils/state/useToggle'
import type { Id } from '@/utils/text/id'
import { toast } from '@/utils/state/toast'

interface Options {
  /** The applications with the buttons, or the only one. Their `subscribeId` changes with each subscription, also on other pages. */
  apps?: Ref<{ id: Id } | { id: Id }[] | undefined>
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
  if (apps) useMarks<{ id: Id }>(apps, ({ id }) => ({ subscribeId: `app/${id}` }))
  if (packages)
    useMarks(packages, ({ labelId, infoDbNumber = labelId }) => ({ subscriptionStatus: `package/${infoDbNumber}` }))
  const toggle = useToggle(rest)
  async function flip(
    mark: MarkedThing,
    [before, after]: [number, number],
    targetId: Id,
    send: () => Promise<ApiResponse>,
    title: string,
    actionName: string,
    actionKey: string,
  ) {
    if (!requireLogin()) return false
    async function sendAndRecord() {
      const answer = await send()
      if (always || answer.code === 200) $addRecordFunction({ actionName, actionKey, targetId })
      return answer
    }
    const preview = showMarks({ state: before }, { state: mark })
    const isDone = await toggle(targetId, sendAndRecord, look, [preview, { state: after }])
    if (isDone) toast(title)
    return isDone
  }
  return {
    app(on: boolean, id: Id, cancelled = '取消成功') {
      const request = { subscribeAppId: id }
      return on
        ? flip(`app/${id}`, [1, 0], id, () => disAppuserSubscribe(request), cancelled, '取消订阅按钮', 'App-002')
        : flip(`app/${id}`, [0, 1], id, () => addAppUserSubscribe(request), '订阅成功', '订阅按钮', 'App-001')
    },
    /**
     * Subscribes to a data package, or ends the subscription. `names` identifies the package in the request, `target` in the record of the
     * user's actions.
     */
    data(on: boolean, target: Id, names: { id?: Id; infoDbName: string; infoDbNumber: Id }, cancelled = '取消成功') {
      const { subscribed, none } = SubscriptionStatus
      const mark = `package/${names.infoDbNumber}` as const
      const send = () => packageSubscript({ ...names, status: on ? none : subscribed })
      return on
        ? flip(mark, [subscribed, none], target, send, cancelled, '取消订阅资料', 'Datum-003')
        : flip(mark, [none, subscribed], target, send, '订阅成功', '订阅资料', 'Datum-002')
    },
  }
}
