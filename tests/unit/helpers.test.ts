/*
 * Tables of inputs and expected results for small helpers that have no screen of their own:
 * addresses, texts, times, failure messages and HTML. Most of the cases are about awkward input,
 * which must come back unchanged or reduced and must not throw. Only the trust in web addresses
 * keeps state between calls, so the order of the steps matters there.
 */
import { expect, test } from 'vitest'
import { sanitizeHtml, type MarkupNode } from '@/components/cards/sanitizeHtml'
import { sameId } from '@/utils/text/id'
import { withCommas, plainTextWithLineBreaks } from '@/utils/text/text'
import { getFailureReason } from '@/utils/text/refusals'
import { buildURL, parseUrlParams } from '@/utils/pages/buildURL'
import { convertDayOfWeeksToString, formatRowTime } from '@/utils/text/time'
import { encodeAddress } from '@/platform/encodeAddress'
import { canPageGetLoginToken, trustWebAddress, toWebAddress } from '@/utils/pages/webAddress'
import './uni'

test('a query that was written into an address is read back unchanged', () => {
  // Null is left out while an empty string is kept, and an array is written as JSON under the key
  // c[].
  expect(buildURL('/p', { a: null, b: '', c: [1, 2] })).toBe('/p?b=&c%5B%5D=%5B1%2C2%5D')
  const awkward = { name: 'A&B "50%"', url: 'https://x/?a=1&b=%2B#c', 词: '你好' }
  expect(parseUrlParams(buildURL('/p', awkward))).toEqual(awkward)
  // A broken escape such as %E4% is kept as text, and only the first equals sign separates the key
  // from the value.
  expect(parseUrlParams('?a=%E4%&b=1=2')).toEqual({ a: '%E4%', b: '1=2' })
  expect(parseUrlParams('no query')).toEqual({})
})

// The days are sorted first, and two neighbours already form a span. Sunday and Monday are not
// joined, so [6, 7, 1] gives Monday and then Saturday to Sunday.
test.each([
  [[3], '周三'],
  [[1, 2, 3, 4, 5], '周一至周五'],
  [[5, 1, 3], '周一,周三,周五'],
  [[6, 7, 1], '周一,周六至周日'],
  [[], ''],
])('the weekdays %j are written as "%s"', (days, text) => expect(convertDayOfWeeksToString(days)).toBe(text))

test.each([
  [29009.71, '29,009.71'],
  ['-1234567', '-1,234,567'],
  ['9999.12345', '9999.12345'],
  ['13800000001w', '13800000001w'],
])('the number %s is shown as %s', (figure, text) => expect(withCommas(figure)).toBe(text))

test.each([
  ['2020-01-02 03:04:05', '2020-01-02 03:04'],
  ['2020-01-02', '2020-01-02'],
  ['12-24 10:00', '12-24 10:00'],
  ['刚刚', '刚刚'],
  [undefined, ''],
])('in the row of a list, the time %s is shown as "%s"', (time, text) => expect(formatRowTime(time)).toBe(text))

// An empty text means that the user is told nothing, as after he has cancelled a dialog or when
// the login is refused with 401. A text in data goes before the message.
test.each([
  [{ code: 4001, message: '库存不足' }, '库存不足'],
  [{ code: 1, data: '请先认证', message: '失败' }, '请先认证'],
  [{ code: 500, data: null, message: '' }, '服务异常，请稍后重试'],
  [new Error('cancel'), ''],
  [{ errMsg: 'chooseVideo:fail' }, ''],
  [{ errMsg: 'chooseImage:fail 用户取消' }, ''],
  [{ errMsg: 'chooseImage:fail No Permission' }, 'chooseImage:fail No Permission'],
  [{ code: 401, message: 'Unauthorized' }, ''],
  [new Error('request:fail timeout'), '网络错误，请稍后重试'],
])('for the failure %j the user reads "%s"', (failure, text) => expect(getFailureReason(failure)).toBe(text))

/** Writes nodes as a short text, so that the expected values below are easy to read. */
const describeNodes = (nodes: MarkupNode[]): string =>
  nodes
    .map(node => {
      if ('text' in node) return node.text
      // Styles are left out of the text, so the rows below say nothing about them.
      const attrs = Object.entries(node.attrs).filter(([key]) => key !== 'style')
      return `[${[node.name, ...attrs.map(pair => pair.join('='))].join(' ')}|${describeNodes(node.children)}]`
    })
    .join('')

// A backslash does not escape a quote in HTML, so alt ends after x\ and the onerror behind it
// belongs to the quoted value of height. An unquoted value likewise runs on to the closing
// bracket. A "<" that starts no known tag, as in x<3, stays text.
test.each([
  ['<p style="position:fixed" onclick="x()">a<script>b</script><a href="javascript:x()">c</a></p>', '[p|a[a|c]]'],
  [
    '<img src="javascript:x" alt="1"><IMG SRC=\'https://a/b.png?c=1&amp;d\'/>',
    '[img alt=1|][img src=https://a/b.png?c=1&d|]',
  ],
  ["<img src=x'y onerror=alert(1)>", '[img|]'],
  [
    String.raw`<img src="/n" alt="x\" height="/ onerror=alert(1) ">`,
    String.raw`[img src=/n alt=x\ height=/ onerror=alert(1) |]`,
  ],
  ['<img/src=/n/onerror=alert(1)><svg onload=x()><p>a</p></svg><!-- <p> -->b', '[img src=/n/onerror=alert(1)|]b'],
  ['由2x-1<5得x<3，且a<b，即<b>x<3</b>', '由2x-1<5得x<3，且a<b，即[b|x<3]'],
  ['若x<p 且 y<3<br>则 a &lt; b <', '若x<p 且 y<3[br|]则 a &lt; b <'],
  ['<body><ul><li>a<li>b</ul>c</i></body>', '[ul|[li|a][li|b]]c'],
])('safe HTML keeps texts and pictures, and removes scripts and other attributes: %s', (html, shown) =>
  expect(describeNodes(sanitizeHtml(html))).toBe(shown),
)

test('deeply nested HTML keeps its text, but only as many levels as a phone can draw', () => {
  const shown = describeNodes(sanitizeHtml('<b>'.repeat(20000) + 'a'))
  // The 101st b is closed at once and empty, so the text has moved out to a higher level and is
  // not cut off with the deeper ones.
  expect(shown).toMatch(/^(\[b\|){101}\]/)
  expect(shown.replace(/[^a]/g, '')).toBe('a')
})

test('copied HTML keeps its paragraphs and special characters', () => {
  expect(plainTextWithLineBreaks('<h3>题目</h3>\n<p>一&amp;<b>二</b></p><p>三<br/>四</p>')).toBe('题目\n一&二\n三\n四')
  expect(plainTextWithLineBreaks('&ldquo;一&nbsp;二&hellip;&rdquo;&#39;&#x27;&apos;&#128512;')).toBe("“一 二…”'''😀")
  // A plain object used as a table would find "constructor" on its prototype, and 9999999999 lies
  // beyond the last Unicode code point, for which String.fromCodePoint throws.
  const unknown = '&none;&constructor;&#9999999999;'
  expect(plainTextWithLineBreaks(unknown)).toBe(unknown)
})

test('an iPhone can read the encoded address of a file with a Chinese name, and an encoded address stays as it is', () => {
  // The single % after 100 becomes %25, while %2F is already an escape and must not be encoded
  // twice.
  const [plain, encoded] = [
    'https://a.cn/合同 100%.pdf?a=[1]&b=%2F',
    'https://a.cn/%E5%90%88%E5%90%8C%20100%25.pdf?a=[1]&b=%2F',
  ]
  expect([plain, encoded].map(encodeAddress)).toEqual([encoded, encoded])
})

test('an embedded page opens only web addresses, and gets the login only if a screen of the app trusts the address', () => {
  expect(['https://a.cn/x', 'javascript://a.cn/%0aalert(1)', 'data:text/html,x', ''].map(toWebAddress)).toEqual([
    'https://a.cn/x',
    '',
    '',
    '',
  ])
  // Has to be asked before the next step, because the trust is remembered from then on.
  expect(canPageGetLoginToken('https://a.cn/x')).toBe(false)
  trustWebAddress('https://a.cn/x')
  expect(canPageGetLoginToken('https://a.cn/x')).toBe(true)
})

// Two missing ids do not match, so records without an id are not taken for the same one.
test.each([
  [undefined, undefined, false],
  [7, '7', true],
])('the ids %j and %j are the same: %j', (one, other, same) => expect(sameId(one, other)).toBe(same))
