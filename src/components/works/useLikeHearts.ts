import { onScopeDispose, ref } from 'vue'
import { parseJson } from '@/utils/text/text'
import { writeStorage, readStorage } from '@/platform/phoneStorage'

/** The key under which the phone stores the time of the last like. All pages with hearts share it. */
const KEY = '_like_effect_time_key_'
const seconds = () => Date.now() / 1000

/** Shows hearts when the user likes something. All hearts disappear together, five to ten seconds after the last like. */
export function useLikeHearts() {
  const likes = ref<{ left?: number; top?: number }[]>([])
  const sweep = setInterval(() => {
    const lastLikeAt = parseJson<{ data?: number }>(readStorage(KEY), {}).data
    if (lastLikeAt && seconds() - lastLikeAt > 5) likes.value = []
  }, 5000)
  onScopeDispose(() => clearInterval(sweep))

  return {
    likes,
    addLike(place: { left?: number; top?: number } = {}) {
      likes.value.push(place)
      writeStorage(KEY, JSON.stringify({ data: seconds(), time: seconds(), expire: 0 }))
    },
  }
}
