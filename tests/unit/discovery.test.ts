import { describe, expect, it } from 'vitest'
import { getFilterLabels } from '@/components/filters/filterTexts'

describe('the labels for the conditions of a filter', () => {
  it.each([
    [{ minPrice: '50', maxPrice: '', publishTime: 7 }, ['最低价￥50', '7天内']],
    [{ minPrice: '0', maxPrice: '80', publishTime: null }, ['￥0 ~ ￥80']],
    [{ minPrice: '', maxPrice: '80', publishTime: null }, ['最高价￥80']],
    [{ minPrice: '', maxPrice: '', publishTime: null }, []],
    [{}, []],
  ])('%o is shown as %j', (condition, labels) => expect(getFilterLabels(condition)).toEqual(labels))
})
