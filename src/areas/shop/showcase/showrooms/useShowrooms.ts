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
import { tellUser, toast } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'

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
  /** Changes a showroom in both lists, because it can be in both. */
  const changeInLists = ({ id }: UniverseEntry, change: Partial<UniverseEntry>) => {
    for (const room of [...mounted.rows.value, ...mountable.rows.value])
      if (sameId(room.id, id)) Object.assign(room, change)
  }

  async function send(action: Action, { id }: UniverseEntry) {
    const answer = await action({ universeId: id }).catch(async failure => {
      // loads both lists again: the change may have succeeded although the answer was lost, and the next tap must not undo it
      await Promise.all([mounted.renew(), mountable.renew()])
      throw failure
    })
    if (answer.code !== 200) throw answer
  }
  /** Makes a showroom visible to the visitors of the shop. It must be in the shop already. */
  async function switchOn(room: UniverseEntry) {
    try {
      await send(universeEnable, room)
      changeInLists(room, { mountStatus: 1 })
      toast('挂载成功')
    } catch (failure) {
      changeInLists(room, { mountStatus: 0 })
      tellUser(failure, '小宇宙未能开启：')
      await mounted.refresh() // loads the list again: the showroom may be visible although the answer was lost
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
        changeInLists(room, { mount: true })
        await switchOn(room)
      }),
    takeDown: (room: UniverseEntry) =>
      run(async () => {
        await send(delMountUniverse, room)
        changeInLists(room, { mount: false })
        mounted.drop(({ id }) => id === room.id)
        toast('下架成功')
      }),
    share: (room: UniverseEntry, on: boolean) =>
      run(async () => {
        await send(privilege, room)
        changeInLists(room, { privilege: on ? 1 : 0 })
        toast(on ? '共享成功' : '关闭共享成功')
      }),
  }
}
