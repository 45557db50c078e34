import { expect, test } from 'vitest'
import { toFileName, hasSourceText, describeTextCheckProblems } from '@/areas/writing/ppt/pptRecord'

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
])('the problems that the platform reports for a text are joined into one message', (items, text) => {
  expect(describeTextCheckProblems(items)).toBe(text)
})

test('the name of a file has no forbidden characters; only records after March 23, 2024 have a source text', () => {
  expect(toFileName('第一 季度\n"报告"\t#`2`')).toBe('第一季度报告2')
  const times = ['2024-03-23 00:00:00', '2024-03-23 00:00:01', '--']
  expect(times.map(create_time => hasSourceText({ create_time }))).toEqual([false, true, false])
})
