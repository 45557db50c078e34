import { editedListing, type Handover } from '@/store/handovers'
import { onUnload } from '@dcloudio/uni-app'
import { ref, type Ref } from 'vue'
import type { ProductSelection } from '@/api/shop/product'
import { onLogin } from '@/services/session/signals'
import { askToLeave } from '@/utils/pages/layers'
import { leaveAfter, stillHere } from '@/utils/pages/page'
import type { ApiResponse } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { tell, toast } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'
import { useRecord } from '@/services/pages/useRecord'
import type { Id } from '@/utils/text/id'

/** Products on sale whose figures change on one page; the list that opens it hands over their `ids`. `userId`: whose they are, empty for the user's own. */
export function useEditor<Sheet, Edit>(
  userId: Id,
  ids: Handover<Id[]>,
  load: (selection: ProductSelection) => Promise<ApiResponse<Sheet[]>>,
  toEdit: (sheet: Sheet) => Edit,
) {
  const products = ref([]) as Ref<Edit[]>
  const { record, reload, ...how } = useRecord(async () => {
    const answer = await load({ productId: ids.read() ?? [], userId })
    if (answer.code !== 200) tell(answer)
    return answer.data?.length ? answer : { ...answer, data: undefined } // an empty list means that there is nothing to edit
  })
  let begun = ''
  const entries = () => JSON.stringify(products.value)
  /** Loads the products. What was typed is dropped, as it belonged to the former figures. */
  async function start() {
    record.value = undefined
    await reload()
    products.value = (record.value ?? []).map(toEdit)
    begun = entries()
  }
  start()
  onLogin(() => {
    if (!record.value) start()
  })
  onUnload(ids.drop)

  const saved = ref(false)
  askToLeave(() => !saved.value && !!begun && entries() !== begun)
  const { busy, run } = useBusy()
  /** Saves once and then closes the page. */
  const save = (send: () => Promise<ApiResponse>) =>
    run(async () => {
      if (saved.value) return
      const isHere = stillHere()
      const [first] = ids.read() ?? []
      const answer = await covered(send)
      if (answer.code !== 200) throw answer
      saved.value = true
      editedListing.put(first!)
      toast('修改成功')
      leaveAfter(1000, isHere)
    })
  return { products, loaded: { ...how, reload: start }, busy, start, save }
}
