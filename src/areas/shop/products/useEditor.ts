import { editedListing, type Handover } from '@/store/handovers'
import { onUnload } from '@dcloudio/uni-app'
import { ref, type Ref } from 'vue'
import type { ProductSelection } from '@/api/shop/product'
import { onLogin } from '@/services/session/signals'
import { askBeforeLeaving } from '@/utils/pages/layers'
import { goBackAfter, stillHere } from '@/utils/pages/page'
import type { ApiResponse } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser, toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { useRecord } from '@/services/pages/useRecord'
import type { Id } from '@/utils/text/id'

/**
 * For a page that changes prices or stocks of products on sale. The list that opens the page hands over their `ids`. `userId` is the member
 * to whom they belong; it is empty for the user's own.
 */
export function useSkuEditor<Sheet, Edit>(
  userId: Id,
  ids: Handover<Id[]>,
  load: (selection: ProductSelection) => Promise<ApiResponse<Sheet[]>>,
  toEdit: (sheet: Sheet) => Edit,
) {
  const products = ref([]) as Ref<Edit[]>
  const { record, reload, ...requestState } = useRecord(async () => {
    const answer = await load({ productId: ids.read() ?? [], userId })
    if (answer.code !== 200) tellUser(answer)
    return answer.data?.length ? answer : { ...answer, data: undefined } // an empty list means that there is nothing to edit
  })
  let initialText = ''
  const currentText = () => JSON.stringify(products.value)
  /** Loads the products. What the user has typed is dropped, because it was based on the former values. */
  async function start() {
    record.value = undefined
    await reload()
    products.value = (record.value ?? []).map(toEdit)
    initialText = currentText()
  }
  start()
  onLogin(() => {
    if (!record.value) start()
  })
  onUnload(ids.drop)

  const isSaved = ref(false)
  askBeforeLeaving(() => !isSaved.value && !!initialText && currentText() !== initialText)
  const { busy, run } = useBusy()
  /** Saves the changes and closes the page. It works only once. */
  const save = (send: () => Promise<ApiResponse>) =>
    run(async () => {
      if (isSaved.value) return
      const isHere = stillHere()
      const [first] = ids.read() ?? []
      const answer = await withLoadingCover(send)
      if (answer.code !== 200) throw answer
      isSaved.value = true
      editedListing.put(first!)
      toast('修改成功')
      goBackAfter(1000, isHere)
    })
  return { products, loaded: { ...requestState, reload: start }, busy, start, save }
}
