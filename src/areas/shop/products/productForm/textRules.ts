import { ref, watch } from 'vue'
import { titleRules } from '@/utils/text/titleRules'

export const { clean: cleanTitle, passes: isTitle } = titleRules('/*.')

/** Ideographs, digits and blanks count twice, letters once, marks not at all. */
function weigh(character: string) {
  if (/[\u4E00-\u9FA5\d\s]/.test(character)) return 2
  return /[A-Za-z]/.test(character) ? 1 : 0
}
export const calculateLength = (text: string) => [...text].reduce((sum, character) => sum + weigh(character), 0)

/** How long a text may be: `length` characters, until it has once weighed exactly `weight`. */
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
