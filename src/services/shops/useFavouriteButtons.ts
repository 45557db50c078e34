import type { Ref } from 'vue'
import { selectCollectStatusById } from '@/api/shopping/shopping'
import { ReactionTargetKind, addCollect } from '@/api/works/works'
import { onChanged } from '@/store/changes'
import { useStore } from '@/store'
import { accepted, inBackground } from '@/utils/calls/request'
import { useToggle } from '@/utils/state/useToggle'
import { sameId } from '@/utils/text/id'

interface Starred {
  productId: string | number
  bookmarked?: boolean
}

/**
 * The star buttons in a list of services. A tap adds a service to the user's collection or removes it. The stars also change when the user
 * does that on the product's page.
 */
export function useFavouriteButtons(rows: Ref<object[]>) {
  const toggle = useToggle(2000)

  onChanged('service', ({ productId, collectStatus }) => {
    const row = (rows.value as Partial<Starred>[]).find(row => sameId(row.productId, productId))
    if (row) row.bookmarked = collectStatus
  })

  /**
   * Asks the platform whether a tap on the star has changed the user's collection (收藏). This is necessary when the answer to the tap was
   * lost. Otherwise, the next tap could undo a change that has succeeded.
   */
  async function readState({ productId, bookmarked }: Starred) {
    const request = selectCollectStatusById({ target: productId, type: ReactionTargetKind.service }, inBackground)
    const isCollected = (await accepted(request)) === true
    useStore().setUpdateText({ service: { productId, collectStatus: isCollected } })
    return isCollected !== !!bookmarked
  }
  return async (row: Starred) => {
    const { productId } = row
    const send = () => addCollect({ subsidiaryId: null, target: productId, type: ReactionTargetKind.service })
    if (await toggle(productId, send, () => readState(row))) row.bookmarked = !row.bookmarked
  }
}
