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
import type { ApiResponse } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { tell, toast } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'

type Action = (body: { universeId: string | number }) => Promise<ApiResponse>

/** The showrooms in the user's shop, and those that may stand there. */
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
  /** Changes a showroom in both lists, as it can stand in each. */
  const everywhere = ({ id }: UniverseEntry, change: Partial<UniverseEntry>) => {
    for (const room of [...mounted.rows.value, ...mountable.rows.value])
      if (sameId(room.id, id)) Object.assign(room, change)
  }

  async function send(action: Action, { id }: UniverseEntry) {
    const answer = await action({ universeId: id }).catch(async failure => {
      // the answer was lost, but the change may be made: the next tap must not undo it
      await Promise.all([mounted.renew(), mountable.renew()])
      throw failure
    })
    if (answer.code !== 200) throw answer
  }
  /** Visitors see a mounted showroom only once it is switched on. */
  async function switchOn(room: UniverseEntry) {
    try {
      await send(universeEnable, room)
      everywhere(room, { mountStatus: 1 })
      toast('挂载成功')
    } catch (failure) {
      everywhere(room, { mountStatus: 0 })
      tell(failure, '小宇宙未能开启：')
      await mounted.refresh() // the answer was lost, but the showroom may be switched on
    }
  }
  return {
    name,
    mounted,
    mountable,
    switchOn: (room: UniverseEntry) => run(() => switchOn(room)),
    mountRoom: (room: UniverseEntry) =>
      run(async () => {
        await send(mount, room)
        mounted.rows.value = [{ ...room }, ...mounted.rows.value]
        everywhere(room, { mount: true })
        await switchOn(room)
      }),
    takeDown: (room: UniverseEntry) =>
      run(async () => {
        await send(delMountUniverse, room)
        everywhere(room, { mount: false })
        mounted.drop(({ id }) => id === room.id)
        toast('下架成功')
      }),
    share: (room: UniverseEntry, on: boolean) =>
      run(async () => {
        await send(privilege, room)
        everywhere(room, { privilege: on ? 1 : 0 })
        toast(on ? '共享成功' : '关闭共享成功')
      }),
  }
}
