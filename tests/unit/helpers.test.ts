import { expect, test } from 'vitest'
import { safeHtml } from '@/components/SafeHtml/safeHtml'
import { reasonOf } from '@/utils/text'
import { buildURL, convertDayOfWeeksToString, parseUrlParams, throttle } from '@/utils/utils'
import { mayKnowLogin, trustAddress, webAddress } from '@/utils/webAddress'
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

test('markup keeps its text and pictures and loses what could run or lead away', () => {
  expect(
    safeHtml('<p style="position:fixed" onclick="x()">a<script>b</script><a href="javascript:x()">c</a></p>'),
  ).toBe('<p>a<a>c</a></p>')
  expect(safeHtml('<img src="javascript:x" alt="1"><img src=\'https://a/b.png\'>')).toBe(
    '<img alt="1" style="max-width:100%;height:auto"><img src="https://a/b.png" style="max-width:100%;height:auto">',
  )
})

test('an embedded page shows web addresses only, and learns the login only when a screen vouches for it', () => {
  expect(['https://a.cn/x', 'javascript://a.cn/%0aalert(1)', 'data:text/html,x', ''].map(webAddress)).toEqual([
    'https://a.cn/x',
    '',
    '',
    '',
  ])
  expect(mayKnowLogin('https://a.cn/x')).toBe(false)
  trustAddress('https://a.cn/x')
  expect(mayKnowLogin('https://a.cn/x')).toBe(true)
})
