import { onShow } from '@dcloudio/uni-app'
import { ref, watch } from 'vue'
import type { TopicWithCategory } from '@/api/studio/aiVideo'
import type { PaintCreationResult } from '@/api/studio/painting'
import { useCredits } from '@/services/payment/useCredits'
import { useStore } from '@/store'
import type { ApiResponse } from '@/utils/calls/request'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { useFormCheck, type FormProblem } from '@/utils/pages/useFormCheck'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'
import { getCreationKind, type CreationName } from './creationKinds'
import { startCreation } from './startCreation'
import { createOwnWorksBoardOpener } from './studioPages'
import { useAiModels } from './useAiModels'
import { usePriceAndSizes } from './useOptions'
import { useWorkTheme } from './useWorkTheme'
import { loadWorkToRepeat, type OwnWork } from './useOwnWork'

interface Options<Order> {
  /** Fills in the form with the data of an earlier work, so that the user can create it again. */
  fill: (work: OwnWork) => void
  /** Returns the first problem that keeps the form from being sent. */
  missing: () => FormProblem | undefined
  /**
   * Returns the request that creates the work for the given price. Throws an error if the form lacks something that `missing` doesn't
   * check.
   */
  order: (price: number, topic: TopicWithCategory) => Order
  send: (order: Order) => Promise<ApiResponse<PaintCreationResult | null>>
  /** Called when the platform has accepted the request to create the work. */
  onSent?: () => void
  /** Returns the id of the AI model that the user chose last. */
  lastModel?: () => Id | undefined
  /** Loads options that only this form has, in addition to the AI models, the sizes and the price. */
  loadMore?: () => unknown
}

/**
 * The state of a form in the studio: the theme, the AI models, the sizes and the price. It also orders the work. The component
 * `CreationForm` shows the form.
 */
export function useCreationForm<Order extends { sceneSubjectId: Id }>(
  name: CreationName,
  { fill, missing, order, send, onSent, lastModel, loadMore }: Options<Order>,
) {
  const kind = getCreationKind(name)
  const theme = useWorkTheme(kind.topic)
  const { topic, state, reload, find } = theme
  /** Whether the page shows works that the user can copy. Otherwise it shows the form. */
  const oneKey = ref(true)
  /** Whether the platform is writing a longer prompt. */
  const writing = ref(false)
  /** Whether a picture is being uploaded. */
  const uploading = ref(false)
  const models = useAiModels(() => topic.value?.sceneSubjectId ?? '', kind.models)
  const options = usePriceAndSizes(kind.dataType)
  const { afford } = useCredits()
  const { busy, run } = useBusy()
  const isComplete = useFormCheck(missing)

  let formerModel: Id | undefined
  /** Loads the AI models, the sizes and the price. */
  async function loadOptions() {
    const modelToChoose = formerModel
    formerModel = undefined
    const hasModels = models.list.rows.value.length && modelToChoose === undefined
    await Promise.all([hasModels || models.load(modelToChoose, lastModel?.()), options.loadSizes(), loadMore?.()])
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
    /**
     * Loads a theme. With `withForm`, the page begins with the form instead of works to copy. If another page has passed on an earlier
     * work, the form is filled in with the data of that work.
     */
    async begin(withForm: boolean, id?: Id) {
      oneKey.value = !withForm
      const work = withForm ? await loadWorkToRepeat(name) : undefined
      if (work) fill(work)
      formerModel = work?.modelSubjectId
      await find(work?.sceneSubjectId ?? id)
    },
    create: () =>
      run(async () => {
        if (!useStore().isLogin) return showLoginModalSync()
        if (writing.value) return
        if (!isComplete()) return
        const price = options.price.value
        if (price === undefined) return options.showPrice()
        // without a theme, the platform would take the points but create no proper work
        if (!topic.value?.sceneSubjectId) return tellUser('加载失败，请稍后重试')
        const request = order(price, topic.value)
        if (!(await afford(price))) return
        const showBoard = createOwnWorksBoardOpener(kind.board)
        await startCreation(kind.title, send, request, kind.coverText)
        onSent?.()
        await showBoard()
      }),
  }
}
export type CreationFormState = ReturnType<typeof useCreationForm>
