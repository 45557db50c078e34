import type { Ref } from 'vue'
import { addCollect } from '@/api/home'
import { onSignal } from './signals'
import { tell } from './useBusy'

interface Starred { productId: string | number; bookmarked?: boolean }

/**
 * The stars in a list of services: they follow what the user does on the product's page, and a tap collects the service or lets it go.
 * A service takes one tap in two seconds, so that a double tap does not undo itself.
 */
export function useCollect(rows: Ref<object[]>) {
  const resting = new Set<Starred['productId']>()

  onSignal('updateText', news => {
    const { productId, collectStatus } = news as { productId?: string | number; collectStatus?: boolean | number }
    const row = (rows.value as Partial<Starred>[]).find(row => row.productId !== undefined && String(row.productId) === String(productId))
    if (row) row.bookmarked = !!collectStatus
  })

  return async (row: Starred) => {
    const { productId } = row
    if (resting.has(productId)) return
    resting.add(productId)
    setTimeout(() => resting.delete(productId), 2000)
    const answer = await addCollect({ subsidiaryId: null, target: productId, type: 21 }).catch(tell)
    if (answer?.code === 200) row.bookmarked = !row.bookmarked
  }
}
