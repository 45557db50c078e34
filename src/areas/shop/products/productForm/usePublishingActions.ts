import { productListTab, previewedProduct } from '@/store/handovers'
import { type ProductPublishRequest, productSave, productsAdd, update } from '@/api/shop/product'
import { accepted } from '@/utils/calls/request'
import { wasFieldJustCorrected } from '@/utils/state/fieldCorrection'
import { useStore } from '@/store'
import { openPage, pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { sendOnce } from '@/utils/state/sendOnce'
import { useFormCheck } from '@/utils/pages/useFormCheck'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { leavePublishingForm } from './leavePublishingForm'
import { isListingBlank } from './listing'
import { listingToDraft, listingToRequest } from './listingRecords'
import { findListingProblem, findUploadProblem } from './listingProblem'
import { toPreviewRecord } from './previewRecord'
import type { ListingForm } from './useListing'

const tabs = { underReview: 1, drafts: 2 }
const outcomes = { underReview: '已提交，审核通过后自动上架', drafts: '已存为草稿，可随时继续编辑' }

/** Sends the publishing form to the preview, to the platform's review, or into the drafts. */
export function usePublishingActions(listing: Pick<ListingForm, 'form' | 'query' | 'showOther' | 'dropEntries'>) {
  const { busy, run } = useBusy()
  /** Whether the user has sent the form or given it up. Then he can leave the page without being asked about unsaved entries. */
  let isSettled = false
  const isUnsaved = () => !isSettled && !isListingBlank(listing.form)
  function settle() {
    isSettled = true
    listing.dropEntries()
  }
  function leave() {
    settle()
    leavePublishingForm()
  }
  function showResult(to: keyof typeof tabs) {
    const index = tabs[to]
    const tellOutcome = () => toast(outcomes[to], { duration: 3000 })
    if (!listing.query.back)
      return uni.redirectTo({
        url: pageUrl('/pages_potential_stores/myPublish/myPublish', { index }),
        success: tellOutcome,
      })
    productListTab.put(index)
    leave()
    tellOutcome()
  }

  let forPreview = false
  const findProblem = () => findListingProblem(listing.form, { forPreview, owner: useStore().isShopOwner })
  const isComplete = useFormCheck(findProblem)
  function check(preview = false) {
    if (wasFieldJustCorrected()) return false
    forPreview = preview
    if (findProblem()?.isFolded) listing.showOther = true
    return isComplete()
  }
  const preview = () =>
    run(async () => {
      if (!check(true)) return
      previewedProduct.put(toPreviewRecord(listing.form))
      await openPage(pageUrl('/pages_shop/publish/preview'))
    })

  function send(request: ProductPublishRequest) {
    const { editId, copy, draftId } = listing.query
    if (editId && !copy) return withLoadingCover(() => update({ ...request, productId: editId }))
    const product = { ...request, ...(draftId && { draftsId: draftId }) }
    return sendOnce('商品', () => withLoadingCover(() => productsAdd(product)), '我的服务管理')
  }
  const publish = () =>
    run(async () => {
      if (!check()) return
      const isHere = rememberCurrentPage()
      await accepted(send(listingToRequest(listing.form)))
      settle()
      if (isHere()) showResult('underReview')
    })

  /** Stores the form as a draft. Returns true when that has succeeded. */
  const storeDraft = () =>
    run(async () => {
      const text = findUploadProblem(listing.form)
      if (text) return toast(text)
      const { draftId } = listing.query
      const productData = JSON.stringify(listingToDraft(listing.form))
      const send = () => withLoadingCover(() => productSave({ productData, ...(draftId && { id: draftId }) }))
      await accepted(draftId ? send() : sendOnce('商品草稿', send, '我的服务管理'))
      settle()
      return true
    })
  async function saveDraft() {
    const isHere = rememberCurrentPage()
    if ((await storeDraft()) && isHere()) showResult('drafts')
  }

  return { busy, isUnsaved, leave, preview, publish, storeDraft, saveDraft }
}
