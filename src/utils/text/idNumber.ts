const REGIONS = new Set([
  11, 12, 13, 14, 15, 21, 22, 23, 31, 32, 33, 34, 35, 36, 37, 41, 42, 43, 44, 45, 46, 50, 51, 52, 53, 54, 61, 62, 63,
  64, 65, 71, 81, 82, 91,
])
const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]

function isDate(text: string) {
  const [year, month, day] = [text.slice(0, 4), text.slice(4, 6), text.slice(6)].map(Number) as [number, number, number]
  const date = new Date(year, month - 1, day)
  return date.getFullYear() === year && date.getMonth() === month - 1 && date.getDate() === day
}

/** Whether a text has the form of an identity card number (身份证号). The number itself may still be wrong. */
export const isIdNumber = (number: string) => /^(\d{15}|\d{17}[\dX])$/i.test(number)

/**
 * Returns what is wrong with an identity card number, or an empty text. Old numbers have 15 digits: the year has only two of them, and
 * there is no check character.
 */
export function findIdNumberFault(number: string) {
  if (!isIdNumber(number)) return '您输入的身份证长度或格式错误'
  if (!REGIONS.has(Number(number.slice(0, 2)))) return '您的身份证地区不正确'
  if (!isDate(number.length === 15 ? `19${number.slice(6, 12)}` : number.slice(6, 14)))
    return '身份证上的出生日期不正确'
  const sum = WEIGHTS.reduce((total, weight, index) => total + weight * Number(number[index]), 0)
  return number.length === 18 && '10X98765432'[sum % 11] !== number[17]!.toUpperCase() ? '您输入的身份证号有误' : ''
}
