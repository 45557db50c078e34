import type { Handover } from '@/store/handovers'
import { onUnload } from '@dcloudio/uni-app'
import { ref, type Ref } from 'vue'
import type { ProductSelection } from '@/api/shop/product'
import { onLogin } from '@/services/session/signals'
import { askBeforeLeaving } from '@/utils/pages/layers'
import { goBackAfter, rememberCurrentPage } from '@/utils/pages/page'
import { accepted, type ApiResponse } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { showLoadFailure, toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { useRecord } from '@/services/pages/useRecord'
import type { Id } from '@/utils/text/id'

/**
 * Loads and saves the products on a page that changes their prices or stocks. The previous page has stored the ids of these products in
 * `ids`. `userId` is the member to whom the products belong; it is empty for the user's own products.
 */
export function useSkuEditor<Sheet, Edit>(
  userId: Id,
  ids: Handover<Id[]>,
  load: (selection: ProductSelection) => Promise<ApiResponse<Sheet[]>>,
  toEdit: (sheet: Sheet) => Edit,
) {
  const products = ref([]) as Ref<Edit[]>
  const { record, renew, ...requestState } = useRecord(async () => {
    const answer = await showLoadFailure(load({ productId: ids.read() ?? [], userId }))
    // without products there is nothing to edit, which counts as a failure
    return answer.data?.length ? answer : { ...answer, data: undefined }
  })
  let initialText = ''
  const currentText = () => JSON.stringify(products.value)
  /** Loads the products again. The changes that the user has typed are lost, because they were based on outdated prices and stocks. */
  async function start() {
    await renew()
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
  /** Saves the changed products and closes the page. After a success, further calls do nothing. */
  const save = (send: () => Promise<ApiResponse>) =>
    run(async () => {
      if (isSaved.value) return
      const isHere = rememberCurrentPage()
      await accepted(withLoadingCover(send))
      isSaved.value = true
      toast('修改成功')
      goBackAfter(1000, isHere)
    })
  return { products, loaded: { ...requestState, reload: start }, busy, start, save }
}
