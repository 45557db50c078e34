import type { Ref } from 'vue'
import { selectCollectStatusById } from '@/api/shopping/shopping'
import { ReactionTargetKind, addCollect } from '@/api/works/works'
import { requireLogin } from '@/services/works/useWorkActions'
import { accepted, inBackground } from '@/utils/calls/request'
import { useMarks } from '@/utils/state/marks'
import { useToggle } from '@/utils/state/useToggle'

interface Starred {
  productId: string | number
  bookmarked?: boolean
}

/**
 * The star buttons in a list of services. A tap adds a service to the user's collection or removes it. The stars also change when the user
 * does that on another page.
 */
export function useFavouriteButtons(rows: Ref<object[]>) {
  const toggle = useToggle(2000)
  useMarks(rows as Ref<Partial<Starred>[]>, ({ productId }) => ({ bookmarked: `service/${productId}` }))

  return async (row: Starred) => {
    if (!requireLogin()) return
    const target = { target: row.productId, type: ReactionTargetKind.service }
    const bookmarked = !row.bookmarked
    /** Called when the answer to a tap was lost. Otherwise, the next tap could undo a change that has succeeded. */
    async function readState() {
      row.bookmarked = (await accepted(selectCollectStatusById(target, inBackground))) === true
      return row.bookmarked === bookmarked
    }
    await toggle(row.productId, () => addCollect({ subsidiaryId: null, ...target }), readState, [row, { bookmarked }])
  }
}
