import { computed, ref } from 'vue'
import { autoAddressCode } from '@/api/home/home'
import { jobAdd, jobEdit, update } from '@/api/jobs'
import { BusinessType } from '@/api/orders/order'
import { productDraftsDetail, productSave } from '@/api/shop/product'
import { accepted } from '@/utils/calls/request'
import { chooseLocationSync, getLocation } from '@/utils/phone/location'
import { goBack, pageUrl } from '@/utils/pages/page'
import { fieldProblem, useFormCheck } from '@/utils/pages/useFormCheck'
import { parseJson } from '@/utils/text/text'
import { sendOnce } from '@/utils/state/sendOnce'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser, toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { keepDraft } from '@/services/pages/keepDraft'
import { useRecordForm } from '@/services/pages/useRecordForm'
import { useResultPage } from '@/services/pages/useResultPage'
import { UploadStatus } from '@/services/files/upload'
import { hasLeftPositionForm, listIndexOfSavedJob } from '@/store/handovers'
import { ignoreFailure } from '@/utils/calls/reportFault'
import type { Id } from '@/utils/text/id'
import {
  createEmptyWorkPlace,
  createEmptyPosition,
  convertDraftToPositionForm,
  toPositionForm,
  isUploading,
  findPositionProblems,
  toPositionDraft,
  toJobPosting,
  type PositionDraft,
  type PositionForm,
} from './position'

/** With `back`, the app returns to the previous page when the form closes, because that page shows the changed position. */
export interface PositionQuery {
  editId?: Id
  draftId?: Id
  back?: boolean | string
}
/**
 * The indexes in `ownJobLists` of the lists where the user finds the position afterwards: `REVIEW` when he has published it, `DRAFTS` when
 * he has saved it as a draft.
 */
const REVIEW = 1
const DRAFTS = 3

/** The form of a position: loads it, checks it, and publishes it or saves it as a draft. */
export function usePositionForm({ editId, draftId, back }: PositionQuery) {
  /** Whether the user has agreed to the conditions of publishing. */
  const hasAgreed = ref(false)
  /** The problems that the form had when the user last tried to send it, by field. */
  const sentProblems = ref<ReturnType<typeof findPositionProblems>>({})
  let savesDraft = false

  /** The draft of a position that is stored on the phone. The form of a new position begins with this draft. */
  let phoneDraft: Partial<PositionDraft> | undefined
  async function load() {
    if (draftId) {
      const answer = await productDraftsDetail({ id: draftId })
      if (answer.code !== 200) tellUser(answer)
      const draft = parseJson<Partial<PositionDraft> | undefined>(answer.data?.productData, undefined)
      // without a draft, the form would be empty, and would later overwrite the stored draft that could not be loaded
      if (!draft) throw answer
      return { ...answer, data: convertDraftToPositionForm(draft) }
    }
    if (!editId)
      return {
        code: 200,
        data: phoneDraft ? convertDraftToPositionForm(phoneDraft) : createEmptyPosition(),
        message: '',
      }
    const answer = await jobEdit({ productId: editId })
    if (answer.code !== 200) tellUser(answer)
    else hasAgreed.value = true
    return { ...answer, data: answer.data && toPositionForm(answer.data) }
  }
  const isNew = !editId && !draftId
  const record = useRecordForm<PositionForm>({
    load,
    save: form => (savesDraft ? saveDraft(form) : publish(form)),
    draft: isNew,
  })
  const { form, state } = record
  const draftStorage =
    isNew &&
    keepDraft<Partial<PositionDraft>>(
      'position',
      () => {
        if (state.value !== 'ready' || !(form.value.jobName || form.value.jobDescription)) return
        return toPositionDraft({
          ...form.value,
          media: form.value.media.filter(({ status }) => status === UploadStatus.success),
        })
      },
      found => {
        phoneDraft = found
        if (!found && state.value === 'ready') form.value = createEmptyPosition()
      },
    )
  /** The messages at the fields of the form. A message disappears when its field has become valid. */
  const hints = computed(
    () =>
      Object.fromEntries(
        Object.entries(sentProblems.value).filter(
          ([field]) => field === 'place' || field in findPositionProblems(form.value),
        ),
      ) as typeof sentProblems.value,
  )

  // --- the place of work and its regions ---
  const { run } = useBusy()
  const choosePlace = () => run(pickPlace)
  async function pickPlace() {
    const { workLatitude: latitude, workLongitude: longitude } = form.value.place
    try {
      const around = latitude && longitude ? { latitude, longitude } : await getLocation().catch(ignoreFailure)
      const { address, name, ...position } = await chooseLocationSync(around)
      form.value.place = {
        ...createEmptyWorkPlace(),
        workAddress: address + name,
        workLatitude: position.latitude,
        workLongitude: position.longitude,
      }
      delete sentProblems.value.place
      regionsOf(form.value).catch(ignoreFailure) // if the codes of the regions can't be loaded now, `publish` tries again
    } catch (failure) {
      tellUser(failure, '获取地理信息失败：')
    }
  }
  async function regionsOf({ place }: PositionForm) {
    const { workLatitude: latitude, workLongitude: longitude } = place
    if (place.workProvince || !latitude || !longitude) return place
    const located = await accepted(autoAddressCode({ latitude, longitude }))
    const [province, city, district] = located?.districts ?? []
    const found = {
      ...place,
      workProvince: province?.code ?? '',
      workCity: city?.code ?? '',
      workDistrict: district?.code ?? '',
    }
    const now = form.value.place
    if (now.workLatitude === latitude && now.workLongitude === longitude) form.value.place = found
    return found
  }

  // --- sending the form ---
  async function publish(sent: PositionForm) {
    const place = await withLoadingCover(() => regionsOf(sent))
    if (!place.workProvince) {
      sentProblems.value = { place: '请选择工作地点' }
      throw new Error('请选择工作地点')
    }
    const posting = toJobPosting({ ...sent, place })
    await accepted(
      editId
        ? withLoadingCover(() => update({ ...posting, productId: editId }))
        : sendOnce('招聘职位', () => withLoadingCover(() => jobAdd(posting)), '我的推荐'),
    )
    return REVIEW
  }
  async function saveDraft(sent: PositionForm) {
    const productData = JSON.stringify(toPositionDraft(sent))
    const draft = { productData, businessType: BusinessType.position, ...(draftId && { id: draftId }) }
    const send = () => withLoadingCover(() => productSave(draft))
    await accepted(draftId ? send() : sendOnce('职位草稿', send, '我的推荐'))
    return DRAFTS
  }
  const close = () =>
    back ? goBack() : uni.redirectTo({ url: pageUrl('/pages_invoice/professional/index/index', { navIndex: 3 }) })
  const prepareResult = useResultPage()
  const isComplete = useFormCheck(() => {
    const [field, text] = Object.entries(findPositionProblems(form.value))[0] ?? []
    if (field && text) return fieldProblem(field, text)
    if (!hasAgreed.value) return fieldProblem('agreement', '请先同意并勾选最下方发布条件')
  })
  async function send(draft: boolean) {
    if (isUploading(form.value)) return toast('图片或视频上传中，请稍候')
    sentProblems.value = draft ? {} : findPositionProblems(form.value)
    if (!draft && !isComplete()) return
    savesDraft = draft
    const openResult = prepareResult()
    const list = await record.submit()
    if (list === undefined) return
    if (draftStorage) draftStorage.drop()
    listIndexOfSavedJob.put(list as number)
    await openResult(close)
  }
  function leave() {
    if (isNew) hasLeftPositionForm.put(1)
    goBack()
  }
  return { hasAgreed, hints, ...record, choosePlace, send, leave }
}
