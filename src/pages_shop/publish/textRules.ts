import { ref, watch } from 'vue'

const STRANGE = /[^\u4E00-\u9FA5A-Za-z\d/*.\s]/g
const KINDS = [/[\u4E00-\u9FA5]/, /[A-Za-z]/, /\d/]

/** A title without the characters that none may have. */
export const cleanTitle = (title: string) => title.replace(STRANGE, '')
/** Letters alone or digits alone say too little. */
export const isTitle = (title: string) =>
  cleanTitle(title) === title && (KINDS.filter(kind => kind.test(title)).length > 1 || !/[A-Za-z\d]/.test(title))

/** Ideographs, digits and blanks count twice, letters once, marks not at all. */
const weigh = (character: string) => (/[\u4E00-\u9FA5\d\s]/.test(character) ? 2 : /[A-Za-z]/.test(character) ? 1 : 0)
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
