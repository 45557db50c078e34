import { onShow } from '@dcloudio/uni-app'
import { ref, toValue, type MaybeRefOrGetter } from 'vue'
import type { Handover } from '@/store/handovers'

/**
 * The words that the user has searched for, which are stored on the phone. The newest comes first, and each is there once. A word that was
 * removed is deleted from the phone when `store` is called.
 *
 * `inTurn`: the oldest word comes first, and repeated words stay. `most`: how many words are stored.
 */
export function useSearchWords(kept: MaybeRefOrGetter<Handover<string[]>>, { inTurn = false, most = Infinity } = {}) {
  const read = () => toValue(kept).read() ?? []
  const words = ref(read())
  const reload = () => {
    words.value = read()
  }
  const write = (all: string[]) => toValue(kept).put(all.slice(0, most))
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
      toValue(kept).drop()
      reload()
    },
  }
}
