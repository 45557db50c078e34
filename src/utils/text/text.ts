/** The small readers that many screens need. */

/** A record out of JSON text; the fallback when it is missing, empty or broken. */
export function parseJson<T>(text: unknown, fallback: T): T {
  if (text && typeof text === 'object') return text as T
  try {
    return JSON.parse(String(text)) ?? fallback
  } catch {
    return fallback
  }
}

/** A field that somebody else has filled, if it is a text or a number. */
export const textOf = (value: unknown) => (['string', 'number'].includes(typeof value) ? String(value) : '')

/** Picture addresses joined by commas. */
export const splitUrls = (text?: string | null) => (text ?? '').split(',').filter(Boolean)

const marks: Record<string, string> = { nbsp: ' ', lt: '<', gt: '>', quot: '"', amp: '&' }
/** What one reads of some markup. */
export const plainText = (html?: string | null) =>
  (html ?? '')
    .replace(/<[^>]*>/g, '')
    .replace(/&(#\d+|\w+);/g, (mark, name: string) =>
      name[0] === '#' ? String.fromCharCode(Number(name.slice(1))) : (marks[name] ?? mark),
    )
    .trim()
/** The same for a longer text: each of its paragraphs is a line. */
export const plainLines = (html?: string | null) =>
  plainText((html ?? '').replace(/(<br\s*\/?>|<\/(p|div|li|tr|h\d)>)\s*/gi, '\n'))

export const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)
/** An address that every mail server takes. */
export const isPlainEmail = (text: string) => /^[\w.%+-]+@[a-z\d.-]+\.[a-z]{2,}$/i.test(text)
/** A Chinese name; names of other peoples have up to three groups with a dot between them. */
export const isPersonName = (text: string) => /^[\u4e00-\u9fa5]{2,10}(·[\u4e00-\u9fa5]{2,10}){0,2}$/.test(text)
export const isMobile = (text: string) => /^0?1[3-9]\d{9}$/.test(text)
/** The number of a bank card, by its check digit: every second digit from the right counts twice, as the sum of its figures. */
export function isBankCard(text: string) {
  const counted = [...text].reverse().map((digit, place) => Number(digit) * (place % 2 ? 2 : 1))
  const sum = counted.reduce((total, value) => total + (value > 9 ? value - 9 : value), 0)
  return /^\d+$/.test(text) && sum % 10 === 0
}

/** The first mobile number of a text, with its middle hidden. */
export const maskMobile = (text?: string | null) => (text ?? '').replace(/(\d{3})\d{4}(\d{4})/, '$1****$2')

/** An order's amount, always with two decimals. */
export const formatYuan = (value?: number | string | null) => (Number(value) || 0).toFixed(2)

/** A figure of a statistic as it was sent; `none` stands for a missing one and for zero, such as "0.00" or "--". */
export const figure = (value: number | string | null | undefined, none: number | string = 0) =>
  value === undefined || Number(value) === 0 ? none : value!

/** Large figures in groups, as one reads them: 29009.71 is "29,009.71". */
export const grouped = (value: number | string) =>
  String(value).replace(/^-?\d{5,}(?=\.\d+$|$)/, whole => whole.replace(/\B(?=(\d{3})+$)/g, ','))

/** An amount as it is written everywhere, in groups and with two decimals or none; `none` stands for a missing one and for zero. `Price` adds the "￥". */
export function money(amount: number | string | null | undefined, none: number | string = 0) {
  const text = String(figure(amount, none))
  return grouped(/^[+-]?\d+\.\d+$/.test(text) ? Number(text).toFixed(2) : text)
}
/** An order's amount within a text. */
export const yuan = (amount?: number | string | null) => `￥${grouped(formatYuan(amount))}`
/** An amount with a plus; one that was taken back has its minus already. */
export function gain(amount: number | string | null | undefined, none = '0.00') {
  const shown = money(amount, none)
  return shown === none || /^[+-]/.test(shown) ? shown : `+${shown}`
}

/** How often something was liked or looked at, in few letters: 12000 reads "1.2w", 12345678 "1234.6w". */
export function shortCount(count?: number) {
  if (!count || count < 10000) return String(count || 0)
  return count < 100000000 ? `${(count / 10000).toFixed(1)}w` : `${(count / 100000000).toFixed(1)}亿`
}
/** The same for the works of a business card, which writes out what is beyond a million. */
export const likeCount = (count?: number) => (count && count > 1000000 ? String(count) : shortCount(count))

/** Amounts added up, exact to the fen. */
export const sumYuan = (amounts: (number | string | null | undefined)[]) =>
  amounts.reduce<number>((fen, amount) => fen + Math.round((Number(amount) || 0) * 100), 0) / 100

/** Whether a refusal stays one, however often one asks. The platform's codes do not tell, its words do. */
export const isFinal = (reason: string) =>
  /不存在|未找到|^暂无|已被?(删除|下架|下线|关闭|关停)|已失效|无权|没有权限|没有小店|未开通/.test(reason)

/** Whoever is refused so needs a shop of his own first. */
export const needsShop = (reason: string) => /没有小店|未开通小店/.test(reason)

const WORDLESS = '服务异常，请稍后重试'
/** Why something failed, in words for the user: from an answer that refuses or from what a promise was rejected with. Empty when the user stopped it or a login is asked for. */
export function reasonOf(failure: unknown): string {
  const { code, data, message, errMsg } = (failure ?? {}) as Record<string, unknown>
  if (code === 401) return ''
  const said = [data, message, errMsg].find(text => text && (typeof text === 'string' || text instanceof Error))
  const wordless = failure && typeof failure === 'object' ? WORDLESS : (failure ?? '')
  const text = said instanceof Error ? said.message : String(said ?? wordless)
  if (/cancel|abort$/i.test(text)) return '' // a phone without a network says "abort statusCode:-1"
  return /^(request|uploadFile|downloadFile):fail/.test(text) ? '网络错误，请稍后重试' : text
}
