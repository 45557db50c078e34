import { onShow } from '@dcloudio/uni-app'
import { ref, toValue, type MaybeRefOrGetter } from 'vue'
import { parseJson } from '@/utils/text/text'

/**
 * What the user has searched for, the newest first and each once; kept on the phone under `key`. What is taken out is gone for good only after `store`.
 * `inTurn`: the oldest first, and repeated ones too. `most`: how many are kept.
 */
export function useSearchWords(key: MaybeRefOrGetter<string>, { inTurn = false, most = Infinity } = {}) {
  const read = () => parseJson<string[]>(uni.getStorageSync(toValue(key)), [])
  const words = ref(read())
  const reload = () => {
    words.value = read()
  }
  const write = (kept: string[]) => uni.setStorageSync(toValue(key), JSON.stringify(kept.slice(0, most)))
  onShow(reload)
  return {
    words,
    add(word: string) {
      write(inTurn ? [...read(), word] : [word, ...read().filter(other => other !== word)])
      reload()
    },
    remove(word: string) {
      words.value = words.value.filter(other => other !== word)
    },
    store: () => write(words.value),
    clear() {
      uni.removeStorageSync(toValue(key))
      reload()
    },
  }
}
