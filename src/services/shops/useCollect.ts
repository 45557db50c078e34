import type { Ref } from 'vue'
import { selectCollectStatusById } from '@/api/shopping/shopping'
import { TargetKind, addCollect } from '@/api/works/works'
import { onChanged } from '@/store/changes'
import { useStore } from '@/store'
import { silent } from '@/utils/calls/request'
import { useToggle } from '@/utils/state/useToggle'
import { sameId } from '@/utils/text/id'

interface Starred {
  productId: string | number
  bookmarked?: boolean
}

/** The stars in a list of services. A tap collects a service or lets it go; the stars also follow what the user does on the product's page. */
export function useCollect(rows: Ref<object[]>) {
  const toggle = useToggle(2000)

  onChanged('service', ({ productId, collectStatus }) => {
    const row = (rows.value as Partial<Starred>[]).find(row => sameId(row.productId, productId))
    if (row) row.bookmarked = collectStatus
  })

  /** After a lost answer this reads how things stand: otherwise the next tap could take back what this one has done. */
  async function look({ productId, bookmarked }: Starred) {
    const answer = await selectCollectStatusById({ target: productId, type: TargetKind.service }, silent)
    if (answer.code !== 200) throw answer
    const now = answer.data === true
    useStore().setUpdateText({ service: { productId, collectStatus: now } })
    return now !== !!bookmarked
  }
  return async (row: Starred) => {
    const { productId } = row
    const send = () => addCollect({ subsidiaryId: null, target: productId, type: TargetKind.service })
    if (await toggle(productId, send, () => look(row))) row.bookmarked = !row.bookmarked
  }
}
