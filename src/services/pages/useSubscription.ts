import { SubscriptionStatus, addAppUserSubscribe, disAppuserSubscribe, packageSubscript } from '@/api/home/apps'
import { $addRecordFunction } from '@/services/session/behaviour'
import { useStore } from '@/store'
import type { ApiResponse } from '@/utils/calls/request'
import { useToggle, type StateReader } from '@/utils/state/useToggle'
import { onChanged } from '@/store/changes'
import { sameId, type Id } from '@/utils/text/id'
import { toast } from '@/utils/state/toast'

interface Options {
  rest?: number
  always?: boolean
  look: StateReader
}

/**
 * Calls `run` when the user subscribes to an application or ends a subscription, on any page. `isIt` returns true for this application, so
 * that a list can find its row.
 */
export const onSubscriptionChanged = (run: (isIt: (app: { id: Id }) => boolean, subscribed: boolean) => void) =>
  onChanged('app', app => run(({ id }) => sameId(id, app.id), app.subscribed))

/**
 * Returns two functions that subscribe or end a subscription: `app` for applications, `data` for data packages. `on` says whether the user
 * was subscribed before his tap. Both functions show a message and return whether he is subscribed now.
 *
 * `rest`: the time in ms after a tap during which further taps on the same thing are ignored. `look`: loads the list or page again when the
 * answer to a request was lost. With `always`, the tap is also recorded when the platform refuses the subscription.
 */
export function useSubscription({ rest, always = false, look }: Options) {
  const toggle = useToggle(rest)
  async function flip(
    on: boolean,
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
    if (!(await toggle(targetId, sendAndRecord, look))) return on
    toast(title)
    return !on
  }
  return {
    async app(on: boolean, id: Id, cancelled = '取消成功') {
      const subscribed = await (on
        ? flip(on, id, () => disAppuserSubscribe({ subscribeAppId: id }), cancelled, '取消订阅按钮', 'App-002')
        : flip(on, id, () => addAppUserSubscribe({ subscribeAppId: id }), '订阅成功', '订阅按钮', 'App-001'))
      if (subscribed !== on) useStore().setUpdateText({ app: { id, subscribed } })
      return subscribed
    },
    /**
     * Subscribes to a data package, or ends the subscription. `names` identifies the package in the request, `target` in the record of the
     * user's actions.
     */
    data(on: boolean, target: Id, names: { id?: Id; infoDbName: string; infoDbNumber: Id }, cancelled = '取消成功') {
      const status = on ? SubscriptionStatus.none : SubscriptionStatus.subscribed
      const send = () => packageSubscript({ ...names, status })
      return on
        ? flip(on, target, send, cancelled, '取消订阅资料', 'Datum-003')
        : flip(on, target, send, '订阅成功', '订阅资料', 'Datum-002')
    },
  }
}
