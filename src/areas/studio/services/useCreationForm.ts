import { onShow } from '@dcloudio/uni-app'
import { ref, watch } from 'vue'
import type { TopicTitles } from '@/api/studio/aiVideo'
import type { PaintCreationResult } from '@/api/studio/painting'
import { useCredits } from '@/services/payment/useCredits'
import { useStore } from '@/store'
import type { ApiResponse } from '@/utils/calls/request'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { useProblems, type Problem } from '@/utils/pages/useProblems'
import { useBusy } from '@/utils/state/useBusy'
import { tell } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'
import { kindOf, type Creation } from './creationKinds'
import { startCreation } from './startCreation'
import { boardAfter } from './studioPages'
import { useModels } from './useModels'
import { useOptions } from './useOptions'
import { useTopic } from './useTopic'
import { formerWork, type OwnWork } from './useWork'

interface Options<Order> {
  /** Takes over what a former work was made from. */
  fill: (work: OwnWork) => void
  /** What keeps the form from being sent. */
  missing: () => Problem | undefined
  /** The work as it is ordered for this price; it may throw what is missing besides. */
  order: (price: number, topic: TopicTitles) => Order
  send: (order: Order) => Promise<ApiResponse<PaintCreationResult | null>>
  /** Runs once the platform has taken the order. */
  sent?: () => void
  /** The model that the user chose last. */
  lastModel?: () => Id | undefined
  /** What else the form offers. */
  loadMore?: () => unknown
}

/** A form of the studio: its theme, the two ways to a work, the models, the sizes and the price, and the order. `CreationForm` shows it. */
export function useCreationForm<Order extends object>(
  name: Creation,
  { fill, missing, order, send, sent, lastModel, loadMore }: Options<Order>,
) {
  const kind = kindOf(name)
  const theme = useTopic(kind.topic)
  const { topic, state, reload, find } = theme
  /** Others' works are shown, to be made again; else the form. */
  const oneKey = ref(true)
  /** The platform writes a longer description. */
  const writing = ref(false)
  /** A picture is on its way to the storage. */
  const uploading = ref(false)
  const models = useModels(() => topic.value?.sceneSubjectId ?? '', kind.models)
  const options = useOptions(kind.dataType)
  const { afford } = useCredits()
  const { busy, run } = useBusy()
  const isComplete = useProblems(missing)

  let former: Id | undefined
  /** The models of the theme, and the sizes with the price. */
  async function loadOptions() {
    const wanted = former
    former = undefined
    const isThere = models.list.rows.value.length && wanted === undefined
    await Promise.all([isThere || models.load(wanted, lastModel?.()), options.loadSizes(), loadMore?.()])
  }
  watch([topic, oneKey], () => {
    if (topic.value && !oneKey.value) loadOptions()
  })
  onShow(() => {
    if (state.value === 'failed') reload()
  })

  return {
    name,
    theme,
    oneKey,
    writing,
    uploading,
    ...models,
    ...options,
    loadOptions,
    busy,
    /** Opens a theme. The form is filled with the former work that was handed over, if there is one. */
    async begin(withForm: boolean, id?: Id) {
      oneKey.value = !withForm
      const work = withForm ? await formerWork(name) : undefined
      if (work) fill(work)
      former = work?.modelSubjectId
      await find(work?.sceneSubjectId ?? id)
    },
    create: () =>
      run(async () => {
        if (!useStore().isLogin) return showLoginModalSync()
        if (writing.value) return
        if (!isComplete()) return
        const price = options.price.value
        if (price === undefined) return options.showPrice()
        // the platform would take points for a work without a theme, too
        if (!topic.value?.sceneSubjectId) return tell('加载失败，请稍后重试')
        const asked = order(price, topic.value)
        if (!afford(price)) return
        const showBoard = boardAfter(kind.board)
        await startCreation(kind.title, send, asked, kind.making)
        sent?.()
        await showBoard()
      }),
  }
}
export type CreationFormState = ReturnType<typeof useCreationForm>
