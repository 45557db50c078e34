import { changeNav, dataInfo } from '@/store/handovers'
import {
  ListingStatus,
  type ProductDraft,
  type ProductPublishRequest,
  productDrafts,
  productList,
  productSave,
  productsAdd,
  update,
} from '@/api/shop/product'
import { justCorrected } from '@/utils/state/justCorrected'
import { useStore } from '@/store'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'
import { sendOnce } from '@/utils/state/sendOnce'
import { digest, unsettled } from '@/utils/state/unsettled'
import { useProblems } from '@/utils/pages/useProblems'
import { covered, toast, useBusy } from '@/utils/state/useBusy'
import { leaveForm } from './leaveForm'
import { isBlank } from './listing'
import { toDraft, toRequest } from './listingRecords'
import { firstProblem, uploadProblem } from './listingProblem'
import { toPreview } from './previewRecord'
import type { ListingForm } from './useListing'

const tabs = { underReview: 1, drafts: 2 }
const outcomes = { underReview: '已提交，审核通过后自动上架', drafts: '已存为草稿，可随时继续编辑' }

/** Products whose answer has not come; `before`: those that waited for the reviewers then. */
const sent = unsettled<{ sentAt: number; before?: string[] }>('products')

/** Sends the form to the preview, to the reviewers or into the drafts. */
export function usePublish(listing: Pick<ListingForm, 'form' | 'query' | 'showOther' | 'settled'>) {
  const { busy, run } = useBusy()
  /** The form was stored or given up, so that leaving it asks nothing. */
  let noSave = false
  const isUnsaved = () => !noSave && !isBlank(listing.form)
  function settle() {
    noSave = true
    listing.settled()
  }
  function leave() {
    settle()
    leaveForm()
  }
  function handOver(to: keyof typeof tabs) {
    const index = tabs[to]
    const say = () => toast(outcomes[to], { duration: 3000 })
    if (!listing.query.back)
      return uni.redirectTo({ url: pageUrl('/pages_potential_stores/myPublish/myPublish', { index }), success: say })
    changeNav.put(index)
    leave()
    say()
  }

  let forPreview = false
  const find = () => firstProblem(listing.form, { forPreview, owner: useStore().isShopOwner })
  const isComplete = useProblems(find)
  function passes(preview = false) {
    if (justCorrected()) return false
    forPreview = preview
    if (find()?.isFolded) listing.showOther = true
    return isComplete()
  }
  const preview = () =>
    run(async () => {
      if (!passes(true)) return
      dataInfo.put(toPreview(listing.form))
      await openPage(pageUrl('/pages_shop/publish/preview'))
    })

  /** Products of that title that wait for the reviewers; nothing where the platform refuses to tell. */
  async function waiting({ productName }: ProductPublishRequest) {
    const query = {
      status: ListingStatus.inReview,
      keyword: productName?.trim() ?? '',
      userId: '',
      page: 1,
      limit: 10,
    } as const
    const { code, data } = await productList(query)
    return code === 200 ? (data?.data ?? []).map(({ id }) => String(id)) : undefined
  }
  /** Publishes a new product. After a lost answer it first looks whether the reviewers have it, so that nothing is published twice. */
  async function add(request: ProductPublishRequest) {
    const key = digest(request)
    const now = await waiting(request)
    const before = sent.find(key)?.before
    if (before && !now) throw new Error('网络错误，请稍后重试')
    if (before && now!.some(id => !before.includes(id))) {
      sent.put(key)
      return { code: 200 }
    }
    const { draftId } = listing.query
    const product = { ...request, ...(draftId && { draftsId: draftId }) }
    return sent.during(key, { sentAt: Date.now(), before: now }, () => productsAdd(product))
  }
  function send(request: ProductPublishRequest) {
    const { editId, copy } = listing.query
    return editId && !copy ? update({ ...request, productId: editId }) : add(request)
  }
  const publish = () =>
    run(async () => {
      if (!passes()) return
      const isHere = stillHere()
      const answer = await covered(() => send(toRequest(listing.form)))
      if (answer.code !== 200) throw answer
      settle()
      if (isHere()) handOver('underReview')
    })

  const keep = sendOnce(
    'productDraft',
    (draft: Parameters<typeof productSave>[0]) => productSave(draft),
    () => productDrafts({ keyWord: '', page: 1, limit: 10 }),
    ({ productName, saveTime }: ProductDraft, _, isNew) =>
      (productName ?? '') === listing.form.publishName && isNew(saveTime),
  )
  /** Resolves with true once the draft is stored. */
  const storeDraft = () =>
    run(async () => {
      const text = uploadProblem(listing.form)
      if (text) return toast(text)
      const { draftId } = listing.query
      const productData = JSON.stringify(toDraft(listing.form))
      const answer = await covered(() => keep({ productData, ...(draftId && { id: draftId }) }))
      if (answer.code !== 200) throw answer
      settle()
      return true
    })
  async function saveDraft() {
    const isHere = stillHere()
    if ((await storeDraft()) && isHere()) handOver('drafts')
  }

  return { busy, isUnsaved, leave, preview, publish, storeDraft, saveDraft }
}
