import { computed, ref, type Ref } from 'vue'
import { usePagedList } from '@/components/pages/usePagedList'
import type { ApiResponse, PageResult } from '@/utils/calls/request'
import { tellUser } from '@/utils/state/toast'

/**
 * A list of commissions or sales, with the `sums` that the platform calculates for all matching rows. The key of a row is its whole content
 * as text, because some rows have no id.
 */
export function useListWithSums<Row extends object, Query extends object, Sums extends PageResult<Row>>(
  query: () => Query,
  request: (body: Query & { page: number; limit: number }) => Promise<ApiResponse<Sums>>,
) {
  const sums = ref() as Ref<Sums | undefined>
  let latestQuery: Query | undefined
  const list = usePagedList({
    query: () => (latestQuery = query()),
    async load(page, limit, sentQuery) {
      const answer = await request({ ...sentQuery, page, limit })
      if (answer.code !== 200) tellUser(answer)
      else if (sentQuery === latestQuery) sums.value = answer.data
      return answer
    },
    key: row => JSON.stringify(row),
    limit: 20,
  })
  const { state, rows } = list
  return { list, sums: computed(() => (state.value === 'failed' && !rows.value.length ? undefined : sums.value)) }
}
