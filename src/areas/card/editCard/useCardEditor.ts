import { onHide, onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount, ref, watch } from 'vue'
import { getCardInfo, queryCardDraft, saveCardDraft, submitCard, updateCardInfo } from '@/api/card'
import { firstTemplate, useCardStore } from '@/store/card'
import { onChanged } from '@/store/changes'
import { goBack, pageUrl, stillHere } from '@/utils/pages/page'
import { silent } from '@/utils/calls/request'
import { insist, sleep } from '@/utils/state/timing'
import { storedUser } from '@/utils/calls/token'
import { useRecordForm } from '@/services/pages/useRecordForm'
import { sameId, type Id } from '@/utils/text/id'
import { fromCard, toBody, type CardForm } from './cardForm'

const NO_CARD = -1

/** The card of a user, or a new one. Until there is a card, what one writes is kept as a draft. */
export function useCardEditor(owner?: Id) {
  const flags = useCardStore()
  const { userId: writer, realName, mobile } = storedUser()
  const origin = ref<'card' | 'draft' | 'new' | 'nobody'>('card')
  let kept = '' // the draft as the platform has it

  async function load() {
    const card = await getCardInfo({ userId: owner })
    if (card.code !== NO_CARD) {
      origin.value = 'card'
      return { ...card, data: card.data && fromCard(card.data) }
    }
    if (owner && !sameId(owner, writer)) {
      origin.value = 'nobody'
      return card as never
    }
    const draft = await queryCardDraft()
    if (draft.code === 500) throw draft
    const found = draft.code === 200 && draft.data
    origin.value = found ? 'draft' : 'new'
    const data = fromCard(found || { name: realName ?? '', mobile: mobile ?? '' })
    kept = JSON.stringify(toBody(data))
    return { ...draft, code: 200, data }
  }

  const record = useRecordForm<CardForm>({ load, save, draft: () => origin.value !== 'card' })
  const { form, state, busy } = record

  /** A new card has been sent and no answer came: it may be there. */
  let unsure = false
  async function create(card: Omit<ReturnType<typeof toBody>, 'id'>) {
    const made = unsure ? await getCardInfo() : undefined
    if (made && made.code !== 200 && made.code !== NO_CARD) throw made
    unsure = true
    const answer = await submitCard(made?.data ? { ...card, id: made.data.id } : card)
    unsure = false
    return answer
  }
  /** The card has been made, but the settings that hide its owner's number have not been saved. */
  let exposed = false
  async function save(card: CardForm) {
    const isHere = stillHere()
    const { id, ...body } = toBody(card)
    const isNew = origin.value !== 'card'
    const answer = await (isNew ? create(body) : submitCard({ ...body, id }))
    if (answer.code !== 200) throw answer
    if (isNew) form.value.id = answer.data
    origin.value = 'card' // there is no draft any more
    flags.setRefreshPage(true)
    if (isNew || exposed) exposed = !(await hide(form.value.id, card.shareTemplate))
    if (exposed) throw new Error('名片已创建，隐私设置未保存，请重试')
    uni.showToast({ title: isNew ? '创建成功' : '保存成功', icon: 'success', duration: 2000 })
    await sleep(1000)
    if (!isHere()) return
    if (isNew) uni.reLaunch({ url: pageUrl('/pages_card/myCard/cardDetail/index', { id: answer.data }) })
    else goBack()
  }
  /** A new card shows its owner's number. If he has hidden it in the settings, they are sent right after the card. */
  async function hide(id: Id, { welcomeText: _, templateId: __, ...privacy }: CardForm['shareTemplate']) {
    const first = firstTemplate()
    if (Object.entries(privacy).every(([flag, on]) => first[flag as keyof typeof first] === on)) return true
    return insist(async () => (await updateCardInfo({ id, ...privacy }, silent)).code === 200)
  }

  // --- the draft ---
  let last = 0
  let waiting = 0
  let queue = Promise.resolve()
  async function store() {
    if (state.value !== 'ready' || origin.value === 'card' || busy.value) return
    if (storedUser().userId !== writer) return
    const body = toBody(form.value)
    const text = JSON.stringify(body)
    if (text === kept) return
    last = Date.now()
    const { code } = await saveCardDraft(body, silent)
    if (code === 200) kept = text
  }
  /** One after the other, or an old draft could arrive last. */
  function keep() {
    waiting++
    queue = queue
      .then(store)
      .catch(() => {})
      .finally(() => {
        waiting--
      })
  }
  let away = false
  watch(
    form,
    () => {
      // changes also come while another page lies above: a field's last letters, or what that page hands back
      if (away || (!waiting && Date.now() - last >= 200)) keep()
    },
    { deep: true },
  )
  onShow(() => {
    away = false
  })
  onHide(() => {
    away = true
    keep()
  })
  onBeforeUnmount(keep)

  // --- what the pages above hand back ---
  onChanged('shareTemplate', template => {
    form.value.shareTemplate = { ...template }
  })
  onChanged('themeStyleSetting', ({ styleId }) => {
    form.value.styleId = styleId
  })
  onChanged('selectBackground', ({ id, url, style }) => {
    Object.assign(form.value, { bgimgId: id ?? '', bgimg: url, bgimgStyle: style })
  })

  return { ...record, origin }
}
