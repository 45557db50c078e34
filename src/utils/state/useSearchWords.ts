import { onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { parseJson } from '@/utils/text/text'

/** What the user has searched for, the newest first and each once; kept on the phone under `key`. What is taken out is gone for good only after `store`. `inTurn`: the oldest first, and repeated ones too. */
export function useSearchWords(key: string, { inTurn = false } = {}) {
  const read = () => parseJson<string[]>(uni.getStorageSync(key), [])
  const words = ref(read())
  const reload = () => {
    words.value = read()
  }
  const write = (kept: string[]) => uni.setStorageSync(key, JSON.stringify(kept))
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
      uni.removeStorageSync(key)
      reload()
    },
  }
}
