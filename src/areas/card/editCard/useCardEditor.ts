import { onHide, onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount, ref, watch } from 'vue'
import { getCardInfo, queryCardDraft, saveCardDraft, submitCard, updateCardInfo } from '@/api/card'
import { createDefaultShareTemplate } from '@/store/card'
import { pickedCardBackground, pickedCardSharing, pickedCardStyle } from '@/store/handovers'
import { goBack, pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { accepted, inBackground } from '@/utils/calls/request'
import { tryThreeTimes, sleep } from '@/utils/state/timing'
import { storedUser } from '@/utils/calls/token'
import { useRecordForm } from '@/services/pages/useRecordForm'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { sameId, type Id } from '@/utils/text/id'
import { toCardForm, toCardRequest, type CardForm } from './cardForm'

/** The code of the platform's answer when the user has no card. */
const NO_CARD = -1

/** Loads and saves the card of a user. As long as he has no card, the platform stores the form as a draft. */
export function useCardEditor(owner?: Id) {
  const { userId: writerId, realName, mobile } = storedUser()
  const origin = ref<'card' | 'draft' | 'new' | 'nobody'>('card')
  let storedDraft = '' // the draft of the card as the platform has stored it, as JSON text

  async function load() {
    const card = await getCardInfo({ userId: owner })
    if (card.code !== NO_CARD) {
      origin.value = 'card'
      return { ...card, data: card.data && toCardForm(card.data) }
    }
    if (owner && !sameId(owner, writerId)) {
      origin.value = 'nobody'
      return card as never
    }
    const draft = await queryCardDraft()
    if (draft.code === 500) throw draft
    const foundDraft = draft.code === 200 && draft.data
    origin.value = foundDraft ? 'draft' : 'new'
    const data = toCardForm(foundDraft || { name: realName ?? '', mobile: mobile ?? '' })
    storedDraft = JSON.stringify(toCardRequest(data))
    return { ...draft, code: 200, data }
  }

  const record = useRecordForm<CardForm>({ load, save, draft: () => origin.value !== 'card' })
  const { form, state, busy } = record

  /** Whether the card may exist already, because the request that creates it got no answer. */
  let mayExist = false
  async function create(card: Omit<ReturnType<typeof toCardRequest>, 'id'>) {
    const existing = mayExist ? await getCardInfo() : undefined
    if (existing && existing.code !== 200 && existing.code !== NO_CARD) throw existing
    mayExist = true
    const answer = await submitCard(existing?.data ? { ...card, id: existing.data.id } : card)
    mayExist = false
    return answer
  }
  /** Whether everybody can see the owner's phone number, because the card was created but its privacy settings weren't saved. */
  let isExposed = false
  async function save(card: CardForm) {
    const isStillHere = rememberCurrentPage()
    const { id, ...body } = toCardRequest(card)
    const isNew = origin.value !== 'card'
    const storedId = await accepted(isNew ? create(body) : submitCard({ ...body, id }))
    if (isNew) form.value.id = storedId
    origin.value = 'card' // the platform has stored the card, so the form isn't a draft any more
    if (isNew || isExposed) isExposed = !(await savePrivacy(form.value.id, card.shareTemplate))
    if (isExposed) throw new Error('名片已创建，隐私设置未保存，请重试')
    uni.showToast({ title: isNew ? '创建成功' : '保存成功', icon: 'success', duration: 2000 })
    await sleep(1000)
    if (!isStillHere()) return
    if (isNew) uni.reLaunch({ url: pageUrl('/pages_card/myCard/cardDetail/index', { id: storedId }) })
    else goBack()
  }
  /**
   * A new card always shows its owner's phone number at first. If he has chosen other privacy settings, this saves them right after the
   * card was created. Returns whether that has succeeded.
   */
  async function savePrivacy(id: Id, { welcomeText: _, templateId: __, ...privacy }: CardForm['shareTemplate']) {
    const defaults = createDefaultShareTemplate()
    if (Object.entries(privacy).every(([flag, on]) => defaults[flag as keyof typeof defaults] === on)) return true
    return tryThreeTimes(async () => (await updateCardInfo({ id, ...privacy }, inBackground)).code === 200)
  }

  // --- the draft of a card that isn't created yet ---
  let lastSavedAt = 0
  let waitingCount = 0
  let queue = Promise.resolve()
  async function storeDraft() {
    if (state.value !== 'ready' || origin.value === 'card' || busy.value) return
    if (storedUser().userId !== writerId) return
    const body = toCardRequest(form.value)
    const text = JSON.stringify(body)
    if (text === storedDraft) return
    lastSavedAt = Date.now()
    const { code } = await saveCardDraft(body, inBackground)
    if (code === 200) storedDraft = text
  }
  /** Stores the drafts one after the other. Otherwise, an older draft could arrive after a newer one. */
  function queueDraft() {
    waitingCount++
    queue = queue
      .then(storeDraft)
      .catch(ignoreFailure)
      .finally(() => {
        waitingCount--
      })
  }
  let isHidden = false
  watch(
    form,
    () => {
      // While another page is open above the editor, the form can still change: the last letters that the user has typed can arrive late,
      // or he makes a choice on the other page. These changes are always stored.
      if (isHidden || (!waitingCount && Date.now() - lastSavedAt >= 200)) queueDraft()
    },
    { deep: true },
  )
  onShow(() => {
    isHidden = false
  })
  onHide(() => {
    isHidden = true
    queueDraft()
  })
  onBeforeUnmount(queueDraft)

  // --- choices that the user makes on other pages ---
  pickedCardSharing.onPut(sharing => Object.assign(form.value.shareTemplate, sharing))
  pickedCardStyle.onPut(styleId => Object.assign(form.value, { styleId }))
  pickedCardBackground.onPut(({ id, url, style }) =>
    Object.assign(form.value, { bgimgId: id, bgimg: url, bgimgStyle: style }),
  )

  return { ...record, origin }
}
