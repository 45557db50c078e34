const KINDS = [/[\u4E00-\u9FA5]/, /[A-Za-z]/, /\d/]

/**
 * Checks titles. They can contain Chinese characters, letters, digits, blanks and the characters in `marks`, which are written as within
 * the [] of a regular expression.
 */
export function createTitleChecker(marks: string) {
  const forbidden = new RegExp(`[^\\u4E00-\\u9FA5A-Za-z\\d\\s${marks}]`, 'g')
  const clean = (title: string) => title.replace(forbidden, '')
  return {
    /** Removes all characters that a title can't contain. */
    clean,
    /** Returns false for a title that has a forbidden character, or consists only of letters or only of digits. */
    passes: (title: string) =>
      clean(title) === title && (KINDS.filter(kind => kind.test(title)).length > 1 || !/[A-Za-z\d]/.test(title)),
  }
}
