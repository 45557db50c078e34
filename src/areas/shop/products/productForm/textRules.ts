import { ref, watch } from 'vue'
import { titleRules } from '@/utils/text/titleRules'

export const { clean: cleanTitle, passes: isTitle } = titleRules('/*.')

/** Chinese characters, digits and blanks count as 2, letters as 1, other marks as 0. */
function weigh(character: string) {
  if (/[\u4E00-\u9FA5\d\s]/.test(character)) return 2
  return /[A-Za-z]/.test(character) ? 1 : 0
}
export const calculateLength = (text: string) => [...text].reduce((sum, character) => sum + weigh(character), 0)

/**
 * Returns the `maxlength` of a field. It is `length` until the text has once weighed exactly `weight`; from then on, the text can't get
 * longer than it was at that moment.
 */
export function useLengthLimit(text: () => string, weight: number, length: number) {
  const maxlength = ref(length)
  watch(
    text,
    typed => {
      let sum = 0
      for (const character of typed) {
        sum += weigh(character)
        if (sum === weight) return void (maxlength.value = typed.length)
      }
    },
    { immediate: true },
  )
  return maxlength
}
