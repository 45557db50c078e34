import { expect, test } from 'vitest'
import { documentName, fileSize } from '@/areas/writing/documents/documents'

test.each([
  ['报告.docx', '报告', '.docx'],
  ['报告.doc', '报告', '.doc'],
  ['报告.DOC', '报告', '.DOC'],
  ['图.png', '图', '.png'],
  ['方案1.2', '方案1.2', ''],
  [null, '', ''],
])('%s keeps its ending apart from its name', (title, name, ending) => {
  expect(documentName(title)).toEqual({ name, ending })
})

test('sizes have three digits', () => {
  const sizes = [0, 1000, 1536, 1048576, 1023590]
  expect(sizes.map(fileSize)).toEqual(['0KB', '1.00e+3 B', '1.50 KB', '1.00 MB', '1.00e+3 KB'])
})
