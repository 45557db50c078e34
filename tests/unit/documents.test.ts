import { expect, test } from 'vitest'
import { splitFileName, formatFileSize } from '@/areas/writing/documents/documents'

test.each([
  ['报告.docx', '报告', '.docx'],
  ['报告.doc', '报告', '.doc'],
  ['报告.DOC', '报告', '.DOC'],
  ['图.png', '图', '.png'],
  ['方案1.2', '方案1.2', ''],
  [null, '', ''],
])('the title %s is split into the name "%s" and the ending "%s"', (title, name, ending) => {
  expect(splitFileName(title)).toEqual({ name, ending })
})

test('the size of a file is written with three digits and a unit', () => {
  const sizes = [0, 1000, 1536, 1048576, 1023590]
  expect(sizes.map(formatFileSize)).toEqual(['0KB', '1.00e+3 B', '1.50 KB', '1.00 MB', '1.00e+3 KB'])
})
