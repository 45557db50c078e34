import type { Ref } from 'vue'
import { addCollect } from '@/api/works'
import { onSignal } from '@/services/session/signals'
import { useToggle } from '@/utils/state/useToggle'

interface Starred {
  productId: string | number
  bookmarked?: boolean
}

/** The stars in a list of services: they follow what the user does on the product's page, and a tap collects the service or lets it go. */
export function useCollect(rows: Ref<object[]>) {
  const toggle = useToggle(2000)

  onSignal('updateText', news => {
    const { productId, collectStatus } = news as { productId?: string | number; collectStatus?: boolean | number }
    const row = (rows.value as Partial<Starred>[]).find(
      row => row.productId !== undefined && String(row.productId) === String(productId),
    )
    if (row) row.bookmarked = !!collectStatus
  })

  return async (row: Starred) => {
    if (await toggle(row.productId, () => addCollect({ subsidiaryId: null, target: row.productId, type: 21 })))
      row.bookmarked = !row.bookmarked
  }
}
