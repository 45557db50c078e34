import { ref, watch } from 'vue'
import { createTitleChecker } from '@/utils/text/titleRules'

export const { clean: cleanTitle, passes: isValidTitle } = createTitleChecker('/*.')

/**
 * Returns how much a character adds to the calculated length of a text: 2 for Chinese characters, digits and spaces, 1 for letters, 0 for
 * other characters.
 */
function weigh(character: string) {
  if (/[\u4E00-\u9FA5\d\s]/.test(character)) return 2
  return /[A-Za-z]/.test(character) ? 1 : 0
}
export const calculateLength = (text: string) => [...text].reduce((sum, character) => sum + weigh(character), 0)

/**
 * Returns the `maxlength` of a field. At first, this is `length`. When `calculateLength` returns exactly `weight` for the text, the field
 * accepts no further characters.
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
