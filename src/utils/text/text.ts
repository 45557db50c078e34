import { characterEntitiesHtml4 } from 'character-entities-html4'

/** Reads JSON text. Returns `fallback` when the text is missing, empty or no valid JSON. */
export function parseJson<T>(text: unknown, fallback: T): T {
  if (text && typeof text === 'object') return text as T
  try {
    return JSON.parse(String(text)) ?? fallback
  } catch {
    return fallback
  }
}

/**
 * Returns a text or a number as text, and an empty text for anything else. Use it for data that other users have sent, because such data
 * can contain anything.
 */
export const textOrEmpty = (value: unknown) => (['string', 'number'].includes(typeof value) ? String(value) : '')

/** Splits a text of addresses that are joined by commas. */
export const splitUrls = (text?: string | null) => (text ?? '').split(',').filter(Boolean)

const entities = new Map(Object.entries({ ...characterEntitiesHtml4, apos: "'" }))
/** Returns the character for the name or number between "&" and ";" in HTML. Returns undefined if there is no such character. */
function findCharacter(code: string) {
  if (code[0] !== '#') return entities.get(code)
  const number = Number(code.slice(1).replace(/^x/i, '0x'))
  return number <= 0x10ffff ? String.fromCodePoint(number) : undefined
}
/** Returns the text of HTML, without tags. */
export const plainText = (html?: string | null) =>
  (html ?? '')
    .replace(/<[^>]*>/g, '')
    .replace(/&(#\d+|#x[\da-f]+|\w+);/gi, (mark, code: string) => findCharacter(code) ?? mark)
    .replace(/\u00a0/g, ' ')
    .trim()
/** Like `plainText`, but each paragraph of the HTML becomes a line. */
export const plainTextWithLineBreaks = (html?: string | null) =>
  plainText((html ?? '').replace(/(<br\s*\/?>|<\/(p|div|li|tr|h\d)>)\s*/gi, '\n'))

export const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)
/** Whether every mail server accepts this address. It is stricter than `isEmail`. */
export const isStrictEmail = (text: string) => /^[\w.%+-]+@[a-z\d.-]+\.[a-z]{2,}$/i.test(text)
/** Whether a text can be a Chinese name. Names of some minorities consist of up to three parts with a dot between them. */
export const isPersonName = (text: string) => /^[\u4e00-\u9fa5]{2,10}(·[\u4e00-\u9fa5]{2,10}){0,2}$/.test(text)
export const isMobileNumber = (text: string) => /^0?1[3-9]\d{9}$/.test(text)
/** Checks the number of a bank card by its last digit, as all banks do (Luhn). */
export function isBankCard(text: string) {
  const values = [...text].reverse().map((digit, index) => Number(digit) * (index % 2 ? 2 : 1))
  const sum = values.reduce((total, value) => total + (value > 9 ? value - 9 : value), 0)
  return /^\d+$/.test(text) && sum % 10 === 0
}

/** Hides the middle of the first mobile number in a text. */
export const maskMobile = (text?: string | null) => (text ?? '').replace(/(\d{3})\d{4}(\d{4})/, '$1****$2')

/** Returns a value unchanged, or `none` when it is missing or zero. A text such as "0.00" counts as zero. */
export const valueOrNone = (value: number | string | null | undefined, none: number | string = 0) =>
  value === undefined || Number(value) === 0 ? none : value!

/** Puts commas into large numbers: 29009.71 becomes "29,009.71". */
export const withCommas = (value: number | string) =>
  String(value).replace(/^-?\d{5,}(?=\.\d+$|$)/, digits => digits.replace(/\B(?=(\d{3})+$)/g, ','))

/** Shortens the number of likes or views: 12000 becomes "1.2w", 12345678 "1234.6w". */
export function formatCount(count?: number) {
  if (!count || count < 10000) return String(count || 0)
  return count < 100000000 ? `${(count / 10000).toFixed(1)}w` : `${(count / 100000000).toFixed(1)}亿`
}
/** Shortens the number of likes of a work on a business card. Like `formatCount`, but numbers above a million are written in full. */
export const likeCount = (count?: number) => (count && count > 1000000 ? String(count) : formatCount(count))
