import { queryCardAndStore } from '@/api/basics'
import { useStore } from '@/store'
import { accepted } from '@/utils/calls/request'

/**
 * Returns whether the user has a business card and a shop. It asks the platform each time, until the user has both. Rejects with a message
 * for the user.
 */
export async function loadCardAndShopStatus() {
  const store = useStore()
  const { hasBusinessCard, hasStore } = store.CardAndStore
  if (hasBusinessCard && hasStore) return store.CardAndStore
  const owned = await accepted(queryCardAndStore())
  store.setCardAndStore(owned ?? {})
  return store.CardAndStore
}
