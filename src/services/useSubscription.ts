import { addAppUserSubscribe, disAppuserSubscribe, packageSubscript } from '@/api/appCentre'
import { $addRecordFunction } from '@/services/behaviour'
import type { ApiResponse } from '@/utils/request'
import { useToggle } from '@/utils/useToggle'

type Id = string | number

/** Subscribes to an application or a data package, or ends what is `on`. Says what has been done and gives the state afterwards. */
export function useSubscription(rest = 0) {
  const toggle = useToggle(rest)
  async function flip(
    on: boolean,
    targetId: Id,
    send: () => Promise<ApiResponse>,
    title: string,
    actionName: string,
    actionKey: string,
  ) {
    if (!(await toggle(targetId, send))) return on
    uni.showToast({ title, icon: 'none' })
    $addRecordFunction({ actionName, actionKey, targetId })
    return !on
  }
  return {
    app: (on: boolean, id: Id) =>
      on
        ? flip(on, id, () => disAppuserSubscribe({ subscribeAppId: id }), '取消成功', '取消订阅按钮', 'App-002')
        : flip(on, id, () => addAppUserSubscribe({ subscribeAppId: id }), '订阅成功', '订阅按钮', 'App-001'),
    /** `target` is how the package is known where the tap was. */
    data: (
      on: boolean,
      target: Id,
      names: { id?: Id; infoDbName: string; infoDbNumber: Id },
      cancelled = '取消成功',
    ) =>
      on
        ? flip(on, target, () => packageSubscript({ ...names, status: 1 }), cancelled, '取消订阅资料', 'Datum-003')
        : flip(on, target, () => packageSubscript({ ...names, status: 0 }), '订阅成功', '订阅资料', 'Datum-002'),
  }
}
