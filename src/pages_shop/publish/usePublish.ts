import { ref } from 'vue'
import { productsAdd, productSave, update, type ProductPublishRequest } from '@/api/product'
import { handover } from '@/utils/handover'
import { showLoginModalSync } from '@/utils/loginGate'
import { openPage, pageUrl, stillHere } from '@/utils/page'
import { quiet } from '@/utils/request'
import { publishName, specificationDraft } from '@/utils/specificationDraft'
import { getToken } from '@/utils/token'
import { covered, tell, useBusy } from '@/utils/useBusy'
import {
  emptyListing,
  firstProblem,
  isBlank,
  toDraft,
  toRequest,
  uploadProblem,
  waysOf,
  type ChosenCategory,
  type DeliveryWays,
  type Problem,
} from './listing'
import { loadDraft, loadProduct } from './loadListing'
import { dataInfo, toPreview } from './previewRecord'
import { missingForProduct } from './shopChecks'
import { useCategories } from './useCategories'
import { usePlace } from './usePlace'

/** `copy` makes a new product of the one with `editId`; with `back`, whoever opened the form shows the result. */
export interface PublishQuery {
  editId?: string | number
  draftId?: string | number
  copy?: boolean
  back?: boolean
}
/** The tab that the seller's products open with. */
const changeNav = handover<number>('changeNav')
const tabs = { underReview: 1, drafts: 2 }
/** Kept from product to product. */
const publishiEmail = handover<string>('publishiEmail')

/** The publishing form, from opening it to leaving it. `show` tells what keeps it from being published. */
export function usePublish(show: (problem: Problem) => void) {
  const form = ref(emptyListing())
  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  const signedOut = ref(false)
  /** The title waits to be typed. */
  const focus = ref(false)
  const categories = useCategories()
  const place = usePlace(() => form.value)
  const { busy, run } = useBusy()
  let query: PublishQuery = {}
  /** Stored or given up: leaving asks nothing. */
  let noSave = false
  let inSpecifications = false
  const specifications = () => specificationDraft(query)

  function open(opened: PublishQuery) {
    query = opened.editId ? { ...opened, draftId: undefined } : opened
    return enter()
  }
  async function enter() {
    signedOut.value = !getToken()
    if (signedOut.value) return showLoginModalSync().catch(() => {})
    await load()
    if (!query.editId && !query.draftId) await begin()
  }
  async function load(): Promise<undefined> {
    const { editId, draftId } = query
    state.value = 'loading'
    try {
      if (editId) form.value = await loadProduct(editId)
      else if (draftId) form.value = await loadDraft(draftId, categories)
      const { wayList } = form.value
      wayList.mailbox = publishiEmail.read() || wayList.mailbox
      state.value = 'ready'
    } catch (failure) {
      state.value = 'failed'
      tell(failure)
    }
  }
  async function begin() {
    const isHere = stillHere()
    const missing = await missingForProduct()
    if (!isHere()) return
    if (missing)
      return uni.showModal({
        title: '提示',
        content: missing.question,
        success: ({ confirm }) => (confirm ? uni.redirectTo({ url: missing.way }) : leave()),
      })
    categories.getTopLevelFun().catch(() => {}) // the picker asks again
    await place.locate().catch(() => {})
    focus.value = isBlank(form.value)
  }

  /** Another category has other delivery ways and specifications. */
  function chooseCategory(category: ChosenCategory) {
    const { typeAndValuation, wayList } = form.value
    if (String(category.typeId) === String(typeAndValuation?.typeId)) return
    Object.assign(form.value, {
      typeAndValuation: category,
      wayList: waysOf(category, wayList),
      specification: undefined,
    })
  }
  function chooseWays(ways: DeliveryWays) {
    form.value.wayList = ways
    publishiEmail.put(ways.mailbox)
  }

  const goSpecification = () =>
    run(async () => {
      const { specification, typeAndValuation } = form.value
      if (specification) specifications().put(specification)
      else specifications().drop()
      publishName.put(form.value.publishName)
      inSpecifications = true
      const { draftId = null, editId = null } = query
      await openPage(
        pageUrl('/pages_potential_stores/specification/specification', {
          id: typeAndValuation!.typeId,
          draftId: String(draftId),
          editId: String(editId),
        }),
      )
    })
  /** Back from a login, or from the page that sets the specifications. */
  function shownAgain() {
    if (signedOut.value && getToken()) enter()
    if (inSpecifications) form.value.specification = specifications().read()
    inSpecifications = false
  }

  function passes(forPreview = false) {
    const problem = firstProblem(form.value, forPreview)
    if (problem) show(problem)
    return !problem
  }
  const preview = () =>
    run(async () => {
      if (!passes(true)) return
      dataInfo.put(toPreview(form.value))
      await openPage(pageUrl('/pages_shop/publish/preview'))
    })

  function send(request: ProductPublishRequest) {
    const { editId, draftId, copy } = query
    if (editId && !copy) return update({ ...request, productId: editId }, quiet)
    return productsAdd({ ...request, ...(draftId && { draftsId: draftId }) }, quiet)
  }
  const publish = () =>
    run(async () => {
      if (!passes()) return
      const isHere = stillHere()
      const answer = await covered(() => send(toRequest(form.value)))
      if (answer.code !== 200) throw answer
      noSave = true
      if (isHere()) handOver(tabs.underReview)
    })

  /** Resolves with true once the draft is stored. */
  const storeDraft = () =>
    run(async () => {
      const text = uploadProblem(form.value)
      if (text) return show({ text })
      const { draftId } = query
      const productData = JSON.stringify(toDraft(form.value))
      const answer = await covered(() => productSave({ productData, ...(draftId && { id: draftId }) }, quiet))
      if (answer.code !== 200) throw answer
      return (noSave = true)
    })
  async function saveDraft() {
    const isHere = stillHere()
    if ((await storeDraft()) && isHere()) handOver(tabs.drafts)
  }

  function handOver(tab: number) {
    if (!query.back)
      return uni.redirectTo({ url: pageUrl('/pages_potential_stores/myPublish/myPublish', { index: tab }) })
    changeNav.put(tab)
    leave()
  }
  function leave() {
    noSave = true
    if (getCurrentPages().length > 1) uni.navigateBack()
    else uni.reLaunch({ url: pageUrl('/pages_potential_stores/myPublish/myPublish') })
  }
  const isUnsaved = () => !noSave && state.value === 'ready' && !isBlank(form.value)
  const forget = () => specifications().drop()

  return {
    form,
    loaded: { state, reload: load },
    signedOut,
    focus,
    busy,
    categories,
    place,
    open,
    enter,
    shownAgain,
    chooseCategory,
    chooseWays,
    goSpecification,
    preview,
    publish,
    storeDraft,
    saveDraft,
    leave,
    isUnsaved,
    forget,
  }
}
