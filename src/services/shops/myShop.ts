import { onShow } from '@dcloudio/uni-app'
import { computed } from 'vue'
import { queryMyStore } from '@/api/basics'
import { type MyStoreInfo, StoreStatus } from '@/api/shop/shop'
import { useStore } from '@/store'
import { hasChangedSince, latestReport } from '@/utils/calls/subjects'
import { confirm } from '@/utils/pages/confirm'
import { openPage, whileHere } from '@/utils/pages/page'
import { useRecord } from '@/services/pages/useRecord'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { myShopUrl } from './routeToShop'

/** The number of the last report of a change before `loadMyShop` last loaded the user's shop. */
let loadedAt = 0
/**
 * Loads the user's shop into the store, unless it is there already and hasn't changed. A closed shop is loaded again, because it may be open
 * by now. A failure changes nothing.
 */
export async function loadMyShop() {
  const store = useStore()
  const isOutdated = hasChangedSince(['shop'], loadedAt) || store.myStoreInfo?.storeStatus === StoreStatus.closed
  if (store.myStoreInfo && !isOutdated) return
  const sentAt = latestReport()
  const answer = await queryMyStore().catch(ignoreFailure)
  if (answer?.code !== 200) return
  store.setMyStoreInfo(answer.data)
  loadedAt = sentAt
}

/**
 * Loads the user's shop for a page about it, at each visit. The stored record is shown until the new one has arrived. `then` is called each
 * time, also when only the stored record is there, to load more about the shop.
 */
export function useMyShop(then?: (shop: MyStoreInfo) => void) {
  const store = useStore()
  const { state, failure, reload } = useRecord(async () => {
    try {
      const answer = await queryMyStore()
      if (answer.code === 200) store.setMyStoreInfo(answer.data)
      return { ...answer, data: answer.data ?? {} } // without a shop there is no data, which `useRecord` would treat as a failure
    } finally {
      if (store.myStoreInfo?.storeId) then?.(store.myStoreInfo)
    }
  })
  onShow(reload)
  return {
    shop: computed(() => store.myStoreInfo),
    state: computed(() => (store.myStoreInfo ? 'ready' : state.value)),
    failure,
    reload,
  }
}

export const SHOP_CLOSED_MESSAGE = '您的店铺资格已被关停，请联系店长处理!'
/**
 * Opens "my shop". A user without a shop sees the state of his application for one, or the page that offers to open one. If the platform
 * has closed the shop, the user only reads a message.
 */
export async function openMyShop(hasStore?: boolean, shop?: Partial<MyStoreInfo> | null) {
  if (hasStore && !shop) {
    await whileHere(loadMyShop())
    shop = useStore().myStoreInfo
  }
  if (!hasStore || shop?.storeStatus !== StoreStatus.closed) return openPage(myShopUrl(hasStore, shop))
  await confirm({ title: '提示', message: SHOP_CLOSED_MESSAGE, showCancel: false, confirmTxt: '已知悉' })
}
