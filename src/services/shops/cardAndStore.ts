import { queryCardAndStore } from '@/api/basics'
import { useStore } from '@/store'

/**
 * Returns whether the user has a business card and a shop. It asks the platform each time, until the user has both. Rejects with a message
 * for the user.
 */
export async function loadCardAndShopStatus() {
  const store = useStore()
  const { hasBusinessCard, hasStore } = store.CardAndStore
  if (hasBusinessCard && hasStore) return store.CardAndStore
  const answer = await queryCardAndStore()
  if (answer.code !== 200) throw answer
  store.setCardAndStore(answer.data ?? {})
  return store.CardAndStore
}
