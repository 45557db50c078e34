import { expect, test } from 'vitest'
import { safeHtml, type MarkupNode } from '@/components/cards/safeHtml'
import { sameId } from '@/utils/text/id'
import { withCommas, plainLines } from '@/utils/text/text'
import { reasonOf } from '@/utils/text/refusals'
import { buildURL, parseUrlParams } from '@/utils/pages/buildURL'
import { convertDayOfWeeksToString, rowTime } from '@/utils/text/time'
import { throttle } from '@/utils/state/timing'
import { canGetLogin, trustAddress, toWebAddress } from '@/utils/pages/webAddress'
import './uni'

test('what a query is written from can be read back', () => {
  expect(buildURL('/p', { a: null, b: '', c: [1, 2] })).toBe('/p?b=&c%5B%5D=%5B1%2C2%5D')
  const awkward = { name: 'A&B "50%"', url: 'https://x/?a=1&b=%2B#c', 词: '你好' }
  expect(parseUrlParams(buildURL('/p', awkward))).toEqual(awkward)
  expect(parseUrlParams('?a=%E4%&b=1=2')).toEqual({ a: '%E4%', b: '1=2' })
  expect(parseUrlParams('no query')).toEqual({})
})

test.each([
  [[3], '周三'],
  [[1, 2, 3, 4, 5], '周一至周五'],
  [[5, 1, 3], '周一,周三,周五'],
  [[6, 7, 1], '周一,周六至周日'],
  [[], ''],
])('weekdays %j are %s', (days, text) => expect(convertDayOfWeeksToString(days)).toBe(text))

test.each([
  [29009.71, '29,009.71'],
  ['-1234567', '-1,234,567'],
  ['9999.12345', '9999.12345'],
  ['13800000001w', '13800000001w'],
])('the figure %s reads %s', (figure, text) => expect(withCommas(figure)).toBe(text))

test.each([
  ['2020-01-02 03:04:05', '2020-01-02 03:04'],
  ['2020-01-02', '2020-01-02'],
  ['12-24 10:00', '12-24 10:00'],
  ['刚刚', '刚刚'],
  [undefined, ''],
])('the time %s reads %s in a row', (time, text) => expect(rowTime(time)).toBe(text))

test('the first tap on a throttled handler counts, the second does not', () => {
  let taps = 0
  const tap = throttle(() => {
    taps++
  }, 3000)
  tap()
  tap()
  expect(taps).toBe(1)
})

test.each([
  [{ code: 4001, message: '库存不足' }, '库存不足'],
  [{ code: 1, data: '请先认证', message: '失败' }, '请先认证'],
  [{ code: 500, data: null, message: '' }, '服务异常，请稍后重试'],
  [new Error('cancel'), ''],
  [{ code: 401, message: 'Unauthorized' }, ''],
  [new Error('request:fail timeout'), '网络错误，请稍后重试'],
])('the reason of %j', (failure, text) => expect(reasonOf(failure)).toBe(text))

/** Nodes as one would write them, so that a test can be read. */
const written = (nodes: MarkupNode[]): string =>
  nodes
    .map(node => {
      if ('text' in node) return node.text
      const attrs = Object.entries(node.attrs).filter(([key]) => key !== 'style')
      return `[${[node.name, ...attrs.map(pair => pair.join('='))].join(' ')}|${written(node.children)}]`
    })
    .join('')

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
])('markup keeps its text and pictures and loses what could run or lead away: %s', (html, shown) =>
  expect(written(safeHtml(html))).toBe(shown),
)

test('markup that is nested without end keeps its text, and no more depth than can be drawn', () => {
  const shown = written(safeHtml('<b>'.repeat(20000) + 'a'))
  expect(shown).toMatch(/^(\[b\|){101}\]/)
  expect(shown.replace(/[^a]/g, '')).toBe('a')
})

test('copied markup keeps its paragraphs', () => {
  expect(plainLines('<h3>题目</h3>\n<p>一&amp;<b>二</b></p><p>三<br/>四</p>')).toBe('题目\n一&二\n三\n四')
})

test('an embedded page shows web addresses only, and learns the login only when a screen vouches for it', () => {
  expect(['https://a.cn/x', 'javascript://a.cn/%0aalert(1)', 'data:text/html,x', ''].map(toWebAddress)).toEqual([
    'https://a.cn/x',
    '',
    '',
    '',
  ])
  expect(canGetLogin('https://a.cn/x')).toBe(false)
  trustAddress('https://a.cn/x')
  expect(canGetLogin('https://a.cn/x')).toBe(true)
})

test.each([
  [undefined, undefined, false],
  [7, '7', true],
])('the ids %j and %j are the same: %j', (one, other, same) => expect(sameId(one, other)).toBe(same))
