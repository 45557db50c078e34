import { expect, test } from 'vitest'
import { createPPTTask } from '@/api/writing/ppt'
import { begin, cleanName, isNewer, warningText } from '@/areas/writing/ppt/pptRecord'
import { phone, type Answer } from './uni'

test.each([
  [
    [
      { type: 11, hits: [{ words: ['甲', '乙'] }, { words: ['丙'] }] },
      { type: 2, msg: '措辞', hits: [{ words: ['丁'] }] },
    ],
    '系统违禁词：甲,乙\n丙\n 措辞:  丁',
  ],
  [[{ type: 13, hits: [] }], ''],
  [[{ type: 13 }, { type: 5, msg: '过长' }], '过长 '],
])('what the check of a text found is told in words', (items, text) => {
  expect(warningText(items)).toBe(text)
})

test('a record gives its file a name without what breaks one, and is new after March 2024', () => {
  expect(cleanName('第一 季度\n"报告"\t#`2`')).toBe('第一季度报告2')
  const times = ['2024-03-23 00:00:00', '2024-03-23 00:00:01', '--']
  expect(times.map(create_time => isNewer({ create_time }))).toEqual([false, true, false])
})

test.each([
  ['begun although its answer was lost', 9, 2, 9],
  ['lost on its way', 8, 2, '网络异常，请先查看历史记录'],
  ['lost, and another one has ended', 9, 3, '网络异常，请先查看历史记录'],
  ['answered by the page of a gateway', 9, 2, 9, { data: '<html>' }],
  ['refused', 9, 2, '额度不足', { data: { code: 500, message: '额度不足' } }],
  ['stopped by the user', 8, 2, 'request:fail abort', { errMsg: 'request:fail abort' }],
])('a start: %s', async (_, id, status, outcome, answer: Answer = { errMsg: 'request:fail timeout' }) => {
  const newest = [
    { id: 8, status: 2 },
    { id, status },
  ]
  phone.answer = ({ url }) =>
    url.endsWith('record/page') ? { data: { code: 200, data: { data: [newest.shift()], total: 1 } } } : answer
  const start = () => createPPTTask({ type: 1, title: '年终总结', template_id: null })
  expect(await begin(start).catch(({ message }: Error) => message)).toBe(outcome)
})
