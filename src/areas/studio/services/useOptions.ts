import { onShow } from '@dcloudio/uni-app'
import { computed } from 'vue'
import { type CreationType, getIndexData } from '@/api/studio/painting'
import { useCredits } from '@/services/payment/useCredits'
import { showLoadFailure } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'
import { checkUserSawPrice } from './checkUserSawPrice'

/** The price of a picture, a video or word art, and the sizes that the user can choose. */
export function usePriceAndSizes(dataType: CreationType) {
  const { record: index, state: sizesState, reload } = useRecord(() => showLoadFailure(getIndexData({ dataType })))
  const sizes = computed(() =>
    (index.value?.[0]?.screenSize ?? []).map(size => (dataType ? { ...size, code: size.remark } : size)),
  )
  /** The price in points. Undefined until the platform has sent it, so that the user never pays a price that the app has guessed. */
  const price = computed(() => (index.value?.[0] ? Number(index.value[0].price) || 1 : undefined))

  const { points, refresh } = useCredits()
  /** Loads the prices, and also the user's points if this has failed before. */
  const loadSizes = () => Promise.all([reload(), points.value === undefined && refresh()])
  // loads the price again, because it can change while another page covers the form
  onShow(() => {
    if (sizesState.value !== 'loading') loadSizes()
  })
  /** Loads the price if it is missing, so that the user sees it before he orders. */
  async function showPrice() {
    await loadSizes()
    checkUserSawPrice(price.value)
  }
  return { sizes, sizesState, price, loadSizes, showPrice }
}
