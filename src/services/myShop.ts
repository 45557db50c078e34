import { queryMyStore } from '@/api/store'
import { useStore } from '@/store'
import { quiet } from '@/utils/request'

/** Asks for the user's shop unless it is known; a failure leaves it unknown. */
export async function loadMyShop() {
  const store = useStore()
  if (store.myStoreInfo) return
  const answer = await queryMyStore(undefined, quiet).catch(() => undefined)
  if (answer?.code === 200) store.setMyStoreInfo(answer.data)
}
