import { expect, test } from 'vitest'
import { useRecommendations } from '@/services/works/useBatches'
import './uni'

test.each([
  ['one empty answer is not the end', [[], [1, 2], [3]], [1, 2], 'ready'],
  ['nobody is followed', [null, null], [], 'ended'],
  ['what fails ahead of time goes unseen', [[1, 2], 500], [1, 2], 'ready'],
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
