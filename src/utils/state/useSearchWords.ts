import { onShow } from '@dcloudio/uni-app'
import { ref, toValue, type MaybeRefOrGetter } from 'vue'
import type { Handover } from '@/store/handovers'

/**
 * What the user has searched for, the newest first and each once; kept on the phone. What is taken out is gone for good only after `store`.
 * `inTurn`: the oldest first, and repeated ones too. `most`: how many are kept.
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
