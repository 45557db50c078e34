import { expect, test } from 'vitest'
import { useRecommendations } from '@/services/works/useBatches'
import './uni'

test.each([
  ['after one empty batch the next one is requested', [[], [1, 2], [3]], [1, 2], 'ready'],
  ['two answers without a list end the feed, as when the user follows nobody', [null, null], [], 'ended'],
  ['when a batch fails that was loaded in advance, the user sees no error', [[1, 2], 500], [1, 2], 'ready'],
])('%s', async (_, answers: (number[] | number | null)[], rows, state) => {
  const list = useRecommendations<number>({
    key: row => row,
    async fetch() {
      const data = answers.shift() ?? null
      return typeof data === 'number' ? { code: data, message: '', data: null } : { code: 200, message: '', data }
    },
  })
  await list.reload()
  expect([list.rows.value, list.state.value]).toEqual([rows, state])
})

test('when loading again fails, the old recommendations stay, and the next try replaces them', async () => {
  const answers: ([number] | undefined)[] = [[1], undefined, [2]]
  const list = useRecommendations<number>({
    key: row => row,
    ahead: false,
    async fetch() {
      const data = answers.shift()
      return data ? { code: 200, message: '', data } : Promise.reject(new Error('没有网络'))
    },
  })
  await list.reload()
  await list.reload()
  expect([list.rows.value, list.state.value]).toEqual([[1], 'failed'])
  await list.more()
  expect(list.rows.value).toEqual([2])
})
