import { computed } from 'vue'
import { queryMyStore } from '@/api/basics'
import { type MyStoreInfo, StoreStatus } from '@/api/shop/shop'
import { useStore } from '@/store'
import { onVisit } from '@/store/changes'
import { confirm } from '@/utils/pages/confirm'
import { openPage, stillHere } from '@/utils/pages/page'
import { useRecord } from '@/services/pages/useRecord'
import { onUserChange } from '@/services/session/signals'
import { routeToShop } from './routeToShop'

/** Asks for the user's shop unless it is known; a failure leaves it unknown. One that was shut down may be open again. */
export async function loadMyShop() {
  const store = useStore()
  if (store.myStoreInfo && store.myStoreInfo.storeStatus !== StoreStatus.closed) return
  const answer = await queryMyStore().catch(() => undefined)
  if (answer?.code === 200) store.setMyStoreInfo(answer.data)
}

/** The user's shop on a page about it. It loads at every visit, and shows what is known until then. `then` loads what belongs to it. */
export function useMyShop(then?: (shop: MyStoreInfo) => void) {
  const store = useStore()
  const { state, failure, reload } = useRecord(async () => {
    const answer = await queryMyStore()
    if (answer.code === 200) store.setMyStoreInfo(answer.data)
    return { ...answer, data: answer.data ?? {} } // somebody without a shop
  })
  async function load() {
    await reload()
    if (store.myStoreInfo?.storeId) then?.(store.myStoreInfo)
  }
  onVisit(load)
  onUserChange(load)
  return {
    shop: computed(() => store.myStoreInfo),
    state: computed(() => (store.myStoreInfo ? 'ready' : state.value)),
    failure,
    reload: load,
  }
}

export const SHUT_DOWN = '您的店铺资格已被关停，请联系店长处理!'
/** Opens "my shop", or what stands in its place. A shop that was shut down stays closed, whatever leads to it. */
export async function openShopState(hasStore?: boolean, shop?: Partial<MyStoreInfo> | null) {
  const isHere = stillHere()
  if (hasStore && !shop) {
    await loadMyShop()
    if (!isHere()) return
    shop = useStore().myStoreInfo
  }
  if (!hasStore || shop?.storeStatus !== StoreStatus.closed) return openPage(routeToShop(hasStore, shop))
  await confirm({ title: '提示', message: SHUT_DOWN, showCancel: false, confirmTxt: '已知悉' })
}
