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
  readState: StateReader
}

/** A tap on one of the buttons. `before` and `after` are the values that rows show for the subscription. */
interface Change {
  mark: MarkedThing
  before: number
  after: number
  send: () => Promise<ApiResponse>
  message: string
  /** Describes the tap in the record of the user's actions. */
  action: { actionName: string; actionKey: string; targetId: Id }
}

/**
 * Returns two functions that subscribe or end a subscription: `app` for applications, `data` for data packages. `on` says whether the user
 * was subscribed before his tap. Both functions show a message and return whether the platform has made the change.
 */
export function useSubscription({ apps, packages, rest, always = false, readState }: Options) {
  if (apps) useMarks<{ id: Id }>(apps, ({ id }) => ({ subscribeId: `app/${id}` }))
  if (packages)
    useMarks(packages, ({ labelId, infoDbNumber = labelId }) => ({ subscriptionStatus: `package/${infoDbNumber}` }))
  const toggle = useToggle(rest)
  async function change({ mark, before, after, send, message, action }: Change) {
    if (!requireLogin()) return false
    async function sendAndRecord() {
      const answer = await send()
      if (always || answer.code === 200) $addRecordFunction(action)
      return answer
    }
    const preview = showMarks({ state: before }, { state: mark })
    const isDone = await toggle(action.targetId, sendAndRecord, readState, [preview, { state: after }])
    if (isDone) toast(message)
    return isDone
  }
  return {
    app(on: boolean, id: Id, cancelled = '取消成功') {
      const [send, message, actionName, actionKey] = on
        ? ([disAppuserSubscribe, cancelled, '取消订阅按钮', 'App-002'] as const)
        : ([addAppUserSubscribe, '订阅成功', '订阅按钮', 'App-001'] as const)
      return change({
        mark: `app/${id}`,
        before: Number(on),
        after: Number(!on),
        send: () => send({ subscribeAppId: id }),
        message,
        action: { actionName, actionKey, targetId: id },
      })
    },
    /**
     * Subscribes to a data package, or ends the subscription. `names` identifies the package in the request, `target` in the record of the
     * user's actions.
     */
    data(on: boolean, target: Id, names: { id?: Id; infoDbName: string; infoDbNumber: Id }, cancelled = '取消成功') {
      const { subscribed, none } = SubscriptionStatus
      const [before, after] = on ? [subscribed, none] : [none, subscribed]
      return change({
        mark: `package/${names.infoDbNumber}`,
        before,
        after,
        send: () => packageSubscript({ ...names, status: after }),
        message: on ? cancelled : '订阅成功',
        action: on
          ? { actionName: '取消订阅资料', actionKey: 'Datum-003', targetId: target }
          : { actionName: '订阅资料', actionKey: 'Datum-002', targetId: target },
      })
    },
  }
}
