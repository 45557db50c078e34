import { onShow } from '@dcloudio/uni-app'
import { computed } from 'vue'
import { type CreationType, getIndexData } from '@/api/studio/painting'
import { useCredits } from '@/services/payment/useCredits'
import { useStore } from '@/store'
import { tell } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'
import { hasSeen } from './hasSeen'

/** What a picture, a video or word art costs, and the sizes it comes in. */
export function useOptions(dataType: CreationType) {
  const { points } = useCredits()
  const { record: index, state: sizesState, reload } = useRecord(() => getIndexData({ dataType }))
  const sizes = computed(() =>
    (index.value?.[0]?.screenSize ?? []).map(size => (dataType ? { ...size, code: size.remark } : size)),
  )
  /** Undefined until it is known, so that nobody pays a guessed price. */
  const price = computed(() => (index.value?.[0] ? Number(index.value[0].price) || 1 : undefined))

  async function loadSizes() {
    const answer = await reload()
    if (answer && answer.code !== 200) tell(answer)
    const balance = answer?.code === 200 ? answer.data?.[0]?.points : undefined
    if (useStore().isLogin && typeof balance === 'number') points.value = balance
  }
  // prices can change while the form is covered by the board
  onShow(() => {
    if (sizesState.value !== 'loading') loadSizes()
  })
  /** Loads a missing price, for the user to see before he orders. */
  async function showPrice() {
    await loadSizes()
    hasSeen(price.value)
  }
  return { sizes, sizesState, price, loadSizes, showPrice }
}
