const KINDS = [/[\u4E00-\u9FA5]/, /[A-Za-z]/, /\d/]

/** What a title may hold beside ideographs, letters, digits and blanks: `marks`, as in a character class. */
export function titleRules(marks: string) {
  const strange = new RegExp(`[^\\u4E00-\\u9FA5A-Za-z\\d\\s${marks}]`, 'g')
  const clean = (title: string) => title.replace(strange, '')
  return {
    /** The title without the characters that none may have. */
    clean,
    /** Letters alone or digits alone say too little. */
    passes: (title: string) =>
      clean(title) === title && (KINDS.filter(kind => kind.test(title)).length > 1 || !/[A-Za-z\d]/.test(title)),
  }
}
