import { publishName, publishiEmail } from '@/store/handovers'
import { markRaw, reactive, ref, shallowRef } from 'vue'
import type { QueryOf } from '@/routes'
import { keptFiles } from '@/components/media/mediaItems'
import { keepDraft } from '@/services/pages/keepDraft'
import { confirm } from '@/utils/pages/confirm'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'
import { specificationDraft } from '@/areas/shop/services/specificationDraft'
import { getToken } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { tell } from '@/utils/state/toast'
import { sameId } from '@/utils/text/id'
import { leaveForm } from './leaveForm'
import {
  emptyListing,
  hasSettings,
  isBlank,
  waysOf,
  type ChosenCategory,
  type DeliveryWays,
  type Listing,
} from './listing'
import { loadDraft, loadProduct } from './loadListing'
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

/** The publishing form: what it begins with, and what changes several fields at once. */
export function useListing() {
  const query = ref<PublishQuery>({})
  const form = ref(emptyListing())
  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  const failure = shallowRef<unknown>()
  const signedOut = ref(false)
  /** The cursor goes into the title. */
  const focus = ref(false)
  /** The settings that most products do without are unfolded. */
  const showOther = ref(false)
  const categories = useCategories()
  const place = usePlace(() => form.value)

  function open({ editId, draftId, copy, back }: QueryOf<'/pages_shop/publish/publish'>) {
    const isTrue = (flag: unknown) => String(flag) === 'true'
    query.value = { editId, draftId: editId ? undefined : draftId, copy: isTrue(copy), back: isTrue(back) }
    if (!editId && !draftId) waiting = keepDraft('product', written, takeWritten)
    return enter()
  }
  /** What is typed for a new product waits on the phone until it is stored or given up. */
  let waiting: { drop: () => void } | undefined
  const storedOnly = (listing: Listing): Listing => ({
    ...listing,
    uploadList: keptFiles(listing.uploadList),
    serviceContracts: keptFiles(listing.serviceContracts),
  })
  const written = () => (isBlank(form.value) ? undefined : storedOnly(form.value))
  const takeWritten = (draft = emptyListing()) => {
    form.value = storedOnly(draft)
  }
  async function enter() {
    signedOut.value = !getToken()
    if (signedOut.value) return showLoginModalSync().catch(() => {})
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
      delivery.mailbox = publishiEmail.read() || delivery.mailbox
      showOther.value = hasSettings(form.value)
      state.value = 'ready'
    } catch (reason) {
      failure.value = reason
      state.value = 'failed'
      tell(reason)
    }
  }
  async function begin() {
    const isHere = stillHere()
    const missing = await missingForProduct()
    if (!isHere()) return
    if (missing) return (await confirm(missing.question)) ? uni.redirectTo({ url: missing.way }) : leaveForm()
    categories.getTopLevelFun().catch(() => {}) // the picker asks again
    if (form.value.place.publishAddress) return
    place.locate().then(
      () => (focus.value = isBlank(form.value)),
      () => {},
    )
  }

  /** Another category has other delivery ways and specifications. */
  function chooseCategory(category: ChosenCategory) {
    const { typeAndValuation, delivery } = form.value
    if (sameId(category.typeId, typeAndValuation?.typeId)) return
    Object.assign(form.value, {
      typeAndValuation: category,
      delivery: waysOf(category, delivery),
      specification: undefined,
    })
  }
  function chooseWays(ways: DeliveryWays) {
    form.value.delivery = ways
    publishiEmail.put(ways.mailbox)
  }

  // --- specifications are set on a page of their own ---
  let inSpecifications = false
  const specifications = () => specificationDraft(query.value)
  const { run } = useBusy()
  const goSpecification = () =>
    run(async () => {
      const { specification, typeAndValuation } = form.value
      if (specification) specifications().put(specification)
      else specifications().drop()
      publishName.put(form.value.publishName)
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
  /** Back from there, or from a login. */
  function shownAgain() {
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
    shownAgain,
    forget,
    /** It is stored, or given up. */
    settled: () => waiting?.drop(),
  })
}
export type ListingForm = ReturnType<typeof useListing>
