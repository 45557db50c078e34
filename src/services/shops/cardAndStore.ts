import { queryCardAndStore } from '@/api/basics'
import { useStore } from '@/store'

/** Whether the user has a business card and a shop: asked at the tap, unless it is known that he has both. Throws the words for the user when that cannot be found out. */
export async function cardAndStore() {
  const store = useStore()
  const { hasBusinessCard, hasStore } = store.CardAndStore
  if (hasBusinessCard && hasStore) return store.CardAndStore
  const answer = await queryCardAndStore()
  if (answer.code !== 200) throw answer
  store.setCardAndStore(answer.data ?? {})
  return store.CardAndStore
}
