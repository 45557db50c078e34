import { ref } from 'vue'
import {
  type UniverseEntry,
  delMountUniverse,
  mount,
  pageStoreUniverse,
  privilege,
  universeEnable,
} from '@/api/shop/showroom'
import { usePagedList } from '@/components/pages/usePagedList'
import { accepted, type ApiResponse } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser, toast } from '@/utils/state/toast'

type Action = (body: { universeId: string | number }) => Promise<ApiResponse>

/** The showrooms in the user's shop, and those that he can add to it. */
export function useShowrooms() {
  const { run } = useBusy()
  const name = ref('')
  const key = ({ id }: UniverseEntry) => id
  const mounted = usePagedList<UniverseEntry>({
    load: (page, limit) => pageStoreUniverse({ limit, page, type: 3 }),
    key,
    limit: 100,
  })
  const mountable = usePagedList<UniverseEntry, string>({
    load: (page, limit, name) => pageStoreUniverse({ limit, page, type: 0, name }),
    query: () => name.value.trim(),
    key,
    limit: 100,
  })

  async function send(action: Action, { id }: UniverseEntry, success: string) {
    await accepted(action({ universeId: id }))
    toast(success)
  }
  /** Makes a showroom visible to the visitors of the shop. It must be in the shop already. */
  const switchOn = (room: UniverseEntry) =>
    send(universeEnable, room, '挂载成功').catch(failure => tellUser(failure, '小宇宙未能开启：'))
  return {
    name,
    mounted,
    mountable,
    switchOn: (room: UniverseEntry) => run(() => switchOn(room)),
    mountRoom: (room: UniverseEntry) =>
      run(async () => {
        await accepted(mount({ universeId: room.id }))
        await switchOn(room)
      }),
    takeDown: (room: UniverseEntry) =>
      run(() => send(delMountUniverse, room, '下架成功').then(() => mounted.drop(room))),
    share: (room: UniverseEntry, on: boolean) =>
      run(() =>
        // waits until the lists show the new state: the same request starts and stops sharing, so the next tap could undo this one
        send(privilege, room, on ? '共享成功' : '关闭共享成功').finally(() =>
          Promise.all([mounted.reload(), mountable.reloadShown()]),
        ),
      ),
  }
}
