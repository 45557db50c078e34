import { onScopeDispose, ref } from 'vue'
import { parseJson } from '@/utils/text/text'

/** Where the phone keeps the time of the last like, for all pages with hearts. */
const KEY = '_like_effect_time_key_'
const seconds = () => Date.now() / 1000

/** The hearts of a burst of likes; they go together, five to ten seconds after the last like. */
export function useLikes() {
  const likes = ref<{ left?: number; top?: number }[]>([])
  const sweep = setInterval(() => {
    const last = parseJson<{ data?: number }>(uni.getStorageSync(KEY), {}).data
    if (last && seconds() - last > 5) likes.value = []
  }, 5000)
  onScopeDispose(() => clearInterval(sweep))

  return {
    likes,
    addLike(place: { left?: number; top?: number } = {}) {
      likes.value.push(place)
      uni.setStorageSync(KEY, JSON.stringify({ data: seconds(), time: seconds(), expire: 0 }))
    },
  }
}
