import { parseJson } from '@/utils/text/text'

const KEY = 'searchHistory20240510'

/** What the user has searched for among the professionals, the newest first. */
export const searchHistory = {
  read: () => parseJson<string[]>(uni.getStorageSync(KEY), []),
  write(texts: string[]) {
    const kept = texts.slice(0, 10)
    uni.setStorageSync(KEY, JSON.stringify(kept))
    return kept
  },
  /** Puts a text in front, where it may have stood further down. */
  add(text: string) {
    const texts = this.read()
    return this.write(text ? [text, ...texts.filter(other => other !== text)] : texts)
  },
}
