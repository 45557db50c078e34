import { expect, test } from 'vitest'
import { useAiModels } from '@/areas/studio/services/useAiModels'
import './uni'

const all = Array.from({ length: 14 }, (_, index) => ({ id: 500 + index, title: '', imgPath: '' }))

/** Creates a list of AI models from which the user chooses one for his work. The first `failures` requests of the list fail. */
const themes = (failures = 0) =>
  useAiModels(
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
  ['without an earlier work, the model that was used last is chosen', undefined, 502, 502],
  ['0 stands for the first model', 0, 502, 500],
  ['a model on the second page is found', '513', 502, '513'],
  ['a model that no longer exists is not chosen', 999, 502, undefined],
])('a work that continues an earlier one begins with its model: %s', async (_, wanted, last, chosen) => {
  const { model, load } = themes()
  await load(wanted, last)
  expect(model.value).toBe(chosen)
})

test('the model of an earlier work is still chosen when a request has failed, or when the list loads twice at the same time', async () => {
  const failed = themes(1)
  await failed.load(0, 502)
  await failed.load(undefined, 502)
  expect(failed.model.value).toBe(500)

  const twice = themes()
  await Promise.all([twice.load(513, 502), twice.load(undefined, 502)])
  expect(twice.model.value).toBe(513)
})
