import type { Ref } from 'vue'
import { selectCollectStatusById } from '@/api/shop'
import { addCollect } from '@/api/works'
import { onSignal } from '@/services/session/signals'
import { useStore } from '@/store'
import { silent } from '@/utils/calls/request'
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

  /** After a lost answer the platform says how it stands, or the next tap would take back what this one has done. */
  async function look({ productId, bookmarked }: Starred) {
    const answer = await selectCollectStatusById({ target: productId, type: 21 }, silent)
    if (answer.code !== 200) throw answer
    const now = answer.data === true
    useStore().setUpdateText({ productId, collectStatus: now })
    return now !== !!bookmarked
  }
  return async (row: Starred) => {
    const { productId } = row
    const send = () => addCollect({ subsidiaryId: null, target: productId, type: 21 })
    if (await toggle(productId, send, () => look(row))) row.bookmarked = !row.bookmarked
  }
}
