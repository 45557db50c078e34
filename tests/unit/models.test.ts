import { expect, test } from 'vitest'
import { useModels } from '@/areas/studio/services/useModels'
import './uni'

const all = Array.from({ length: 14 }, (_, index) => ({ id: 500 + index, title: '', imgPath: '' }))

/** The first `failures` loads go wrong. */
const themes = (failures = 0) =>
  useModels(
    () => 11,
    ({ page, limit }) =>
      failures-- > 0
        ? Promise.reject(new Error())
        : Promise.resolve({
            code: 200,
            message: '',
            data: { data: all.slice((page - 1) * limit, page * limit), total: 14 },
          }),
  )

test.each([
  ['none: the last one', undefined, 502, 502],
  ['free style', 0, 502, 500],
  ['one of the second page', '513', 502, '513'],
  ['one that is gone', 999, 502, undefined],
])('a work takes the model of the former one, %s', async (_, wanted, last, chosen) => {
  const { model, load } = themes()
  await load(wanted, last)
  expect(model.value).toBe(chosen)
})

test('the model of a former work is still meant after a failed load, and after a second one at the same time', async () => {
  const failed = themes(1)
  await failed.load(0, 502)
  await failed.load(undefined, 502)
  expect(failed.model.value).toBe(500)

  const twice = themes()
  await Promise.all([twice.load(513, 502), twice.load(undefined, 502)])
  expect(twice.model.value).toBe(513)
})
