import { onShow } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { autoAddressCode } from '@/api/home/home'
import { jobAdd, jobEdit, update } from '@/api/jobs'
import { BusinessType } from '@/api/orders/order'
import { productDraftsDetail, productSave } from '@/api/shop/product'
import { chooseLocationSync, getLocation } from '@/utils/phone/location'
import { goBack, pageUrl, stillHere } from '@/utils/pages/page'
import { problem, useProblems } from '@/utils/pages/useProblems'
import { parseJson } from '@/utils/text/text'
import { sendOnce } from '@/utils/state/sendOnce'
import { useBusy } from '@/utils/state/useBusy'
import { tell, toast } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'
import { keepDraft } from '@/services/pages/keepDraft'
import { useRecordForm } from '@/services/pages/useRecordForm'
import { UploadStatus } from '@/services/files/upload'
import { givenUp, savedIn } from '@/store/handovers'
import type { Id } from '@/utils/text/id'
import {
  emptyPlace,
  emptyPosition,
  fromDraft,
  fromRecord,
  isUploading,
  problems,
  toDraft,
  toRequest,
  type PositionDraft,
  type PositionForm,
} from './position'

/** With `back`, whoever opened the form shows the result. */
export interface PositionQuery {
  editId?: Id
  draftId?: Id
  back?: boolean | string
}
const REVIEW = 1
const DRAFTS = 3

/** The form of a position: what it begins with, and where it goes. */
export function usePosition({ editId, draftId, back }: PositionQuery) {
  /** The conditions of publishing. */
  const agreed = ref(false)
  /** What was wrong when it was sent. */
  const found = ref<ReturnType<typeof problems>>({})
  let asDraft = false

  /** What a new one begins with. */
  let kept: Partial<PositionDraft> | undefined
  async function load() {
    if (draftId) {
      const answer = await productDraftsDetail({ id: draftId })
      if (answer.code !== 200) tell(answer)
      const draft = parseJson<Partial<PositionDraft> | undefined>(answer.data?.productData, undefined)
      if (!draft) throw answer // an empty form would overwrite the draft that cannot be read
      return { ...answer, data: fromDraft(draft) }
    }
    if (!editId) return { code: 200, data: kept ? fromDraft(kept) : emptyPosition(), message: '' }
    const answer = await jobEdit({ productId: editId })
    if (answer.code !== 200) tell(answer)
    else agreed.value = true
    return { ...answer, data: answer.data && fromRecord(answer.data) }
  }
  const isNew = !editId && !draftId
  const record = useRecordForm<PositionForm>({
    load,
    save: form => (asDraft ? saveDraft(form) : publish(form)),
    draft: isNew,
  })
  const { form, state } = record
  const waiting =
    isNew &&
    keepDraft<Partial<PositionDraft>>(
      'position',
      () => {
        if (state.value !== 'ready' || !(form.value.jobName || form.value.jobDescription)) return
        return toDraft({
          ...form.value,
          media: form.value.media.filter(({ status }) => status === UploadStatus.success),
        })
      },
      found => {
        kept = found
      },
    )
  /** Removes the hint of a field that is right by now. */
  const hints = computed(
    () =>
      Object.fromEntries(
        Object.entries(found.value).filter(([field]) => field === 'place' || field in problems(form.value)),
      ) as typeof found.value,
  )

  // --- the place of work; its regions follow it ---
  const { run } = useBusy()
  const choosePlace = () => run(pickPlace)
  async function pickPlace() {
    const { workLatitude: latitude, workLongitude: longitude } = form.value.place
    try {
      const around = latitude && longitude ? { latitude, longitude } : await getLocation().catch(() => ({}))
      const { address, name, ...position } = await chooseLocationSync(around)
      form.value.place = {
        ...emptyPlace(),
        workAddress: address + name,
        workLatitude: position.latitude,
        workLongitude: position.longitude,
      }
      delete found.value.place
      regionsOf(form.value).catch(() => {}) // asked again before it is sent
    } catch (failure) {
      tell(failure, '获取地理信息失败：')
    }
  }
  async function regionsOf({ place }: PositionForm) {
    const { workLatitude: latitude, workLongitude: longitude } = place
    if (place.workProvince || !latitude || !longitude) return place
    const answer = await autoAddressCode({ latitude, longitude })
    if (answer.code !== 200) throw answer
    const [province, city, district] = answer.data?.districts ?? []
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

  // --- where it goes ---
  async function publish(sent: PositionForm) {
    const place = await covered(() => regionsOf(sent))
    if (!place.workProvince) {
      found.value = { place: '请选择工作地点' }
      throw '请选择工作地点'
    }
    const posting = toRequest({ ...sent, place })
    const answer = await (editId
      ? covered(() => update({ ...posting, productId: editId }))
      : sendOnce('招聘职位', () => covered(() => jobAdd(posting)), '我的推荐'))
    if (answer.code !== 200) throw answer
    return REVIEW
  }
  async function saveDraft(sent: PositionForm) {
    const productData = JSON.stringify(toDraft(sent))
    const draft = { productData, businessType: BusinessType.position, ...(draftId && { id: draftId }) }
    const send = () => covered(() => productSave(draft))
    const answer = await (draftId ? send() : sendOnce('职位草稿', send, '我的推荐'))
    if (answer.code !== 200) throw answer
    return DRAFTS
  }
  const close = () =>
    back ? goBack() : uni.redirectTo({ url: pageUrl('/pages_invoice/professional/index/index', { navIndex: 3 }) })
  /** The form was stored while another page lay above it. It closes as soon as it shows again, so that nobody sends it twice. */
  let isSent = false
  onShow(() => {
    if (isSent) close()
  })
  const isComplete = useProblems(() => {
    const [field, text] = Object.entries(problems(form.value))[0] ?? []
    if (field && text) return problem(field, text)
    if (!agreed.value) return problem('agreement', '请先同意并勾选最下方发布条件')
  })
  async function send(draft: boolean) {
    if (isUploading(form.value)) return toast('图片或视频上传中，请稍候')
    found.value = draft ? {} : problems(form.value)
    if (!draft && !isComplete()) return
    asDraft = draft
    const isHere = stillHere()
    const list = await record.submit()
    if (list === undefined) return
    if (waiting) waiting.drop()
    savedIn.put(list as number)
    if (isHere()) close()
    else isSent = true
  }
  function leave() {
    if (isNew) givenUp.put(1)
    goBack()
  }
  return { agreed, hints, ...record, choosePlace, send, leave }
}
