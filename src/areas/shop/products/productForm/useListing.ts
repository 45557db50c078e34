import { typedProductName, sellerEmail } from '@/store/handovers'
import { markRaw, reactive, ref, shallowRef } from 'vue'
import type { QueryOf } from '@/routes'
import { keepDraft } from '@/services/pages/keepDraft'
import { confirm } from '@/utils/pages/confirm'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { openPage, pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { getSpecificationStorage } from '@/areas/shop/services/specificationStorage'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { getToken } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'
import { leavePublishingForm } from './leavePublishingForm'
import {
  createEmptyListing,
  hasOptionalSettings,
  isListingBlank,
  adaptDeliveryToCategory,
  type ChosenCategory,
  type DeliveryWays,
} from './listing'
import { loadDraft, loadProduct } from './loadListing'
import { findPublishingObstacle } from './shopChecks'
import { useCategories } from './useCategories'
import { useServicePlace } from './usePlace'

/**
 * The query of the publishing form. `copy`: the form creates a new product with the data of the product `editId`. `back`: after publishing,
 * the user goes back to the page that has opened the form.
 */
export interface PublishProductQuery {
  editId?: string | number
  draftId?: string | number
  copy?: boolean
  back?: boolean
}

/** The data of the publishing form. Loads a product or a draft into the form, and makes the changes that concern several fields. */
export function useListing() {
  const query = ref<PublishProductQuery>({})
  const form = ref(createEmptyListing())
  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  const failure = shallowRef<unknown>()
  const signedOut = ref(false)
  /** Whether the cursor is in the field for the product's title. */
  const focus = ref(false)
  /** Whether the form shows its optional settings. */
  const showOther = ref(false)
  const categories = useCategories()
  const place = useServicePlace(() => form.value)

  function open({ editId, draftId, copy, back }: QueryOf<'/pages_shop/publish/publish'>) {
    const isTrue = (flag: unknown) => String(flag) === 'true'
    query.value = { editId, draftId: editId ? undefined : draftId, copy: isTrue(copy), back: isTrue(back) }
    if (!editId && !draftId) storedEntries = keepDraft('product', enteredListing, fillIn)
    return enter()
  }
  /** The user's entries for a new product. The phone stores them until he has sent the form or given it up. */
  let storedEntries: { drop: () => void } | undefined
  const enteredListing = () => (isListingBlank(form.value) ? undefined : form.value)
  const fillIn = (draft = createEmptyListing()) => {
    form.value = draft
  }
  async function enter() {
    signedOut.value = !getToken()
    if (signedOut.value) return showLoginModalSync().catch(ignoreFailure)
    await load()
    if (!query.value.editId && !query.value.draftId) await begin()
  }
  async function load(): Promise<undefined> {
    const { editId, draftId } = query.value
    state.value = 'loading'
    try {
      if (editId) form.value = await loadProduct(editId)
      else if (draftId) form.value = await loadDraft(draftId, categories)
      const { delivery } = form.value
      delivery.mailbox = sellerEmail.read() || delivery.mailbox
      showOther.value = hasOptionalSettings(form.value)
      state.value = 'ready'
    } catch (reason) {
      failure.value = reason
      state.value = 'failed'
      tellUser(reason)
    }
  }
  async function begin() {
    const isHere = rememberCurrentPage()
    const missing = await findPublishingObstacle()
    if (!isHere()) return
    if (missing) return (await confirm(missing.question)) ? uni.redirectTo({ url: missing.url }) : leavePublishingForm()
    // A failure needs no message, because the category picker requests the categories again.
    categories.getTopLevelFun().catch(ignoreFailure)
    if (form.value.place.publishAddress) return
    place.locate().then(
      () => (focus.value = isListingBlank(form.value)),
      () => {},
    )
  }

  /** Changes the category. Each category has its own ways of delivery and its own specifications. */
  function chooseCategory(category: ChosenCategory) {
    const { typeAndValuation, delivery } = form.value
    if (sameId(category.typeId, typeAndValuation?.typeId)) return
    Object.assign(form.value, {
      typeAndValuation: category,
      delivery: adaptDeliveryToCategory(category, delivery),
      specification: undefined,
    })
  }
  function chooseWays(ways: DeliveryWays) {
    form.value.delivery = ways
    sellerEmail.put(ways.mailbox)
  }

  // --- the specifications, which the user sets on another page ---
  let inSpecifications = false
  const specifications = () => getSpecificationStorage(query.value)
  const { run } = useBusy()
  const goSpecification = () =>
    run(async () => {
      const { specification, typeAndValuation } = form.value
      if (specification) specifications().put(specification)
      else specifications().drop()
      typedProductName.put(form.value.publishName)
      inSpecifications = true
      const { draftId = null, editId = null } = query.value
      await openPage(
        pageUrl('/pages_potential_stores/specification/specification', {
          id: typeAndValuation!.typeId,
          draftId: String(draftId),
          editId: String(editId),
        }),
      )
    })
  /** Called when the user comes back to the form from the page for specifications or from a login. */
  function resume() {
    if ((signedOut.value || state.value === 'failed') && getToken()) enter()
    if (inSpecifications) form.value.specification = specifications().read()
    inSpecifications = false
  }
  const forget = () => specifications().drop()

  return reactive({
    query,
    form,
    loaded: markRaw({ state, failure, reload: load }),
    signedOut,
    focus,
    showOther,
    categories: markRaw(categories),
    place,
    open,
    enter,
    chooseCategory,
    chooseWays,
    goSpecification,
    resume,
    forget,
    /** Deletes the entries that the phone has stored. To be called when the user has sent the form or given it up. */
    dropEntries: () => storedEntries?.drop(),
  })
}
export type ListingForm = ReturnType<typeof useListing>
