import { computed, ref, type Ref } from 'vue'
import { usePagedList } from '@/components/pages/usePagedList'
import type { ApiResponse, PageResult } from '@/utils/calls/request'
import { tell } from '@/utils/state/toast'

/** Entries of a ledger: twenty a page, and `sums` over all that match. Not every one of them has an id. */
export function useSummedList<Row extends object, Query extends object, Sums extends PageResult<Row>>(
  query: () => Query,
  ask: (body: Query & { page: number; limit: number }) => Promise<ApiResponse<Sums>>,
) {
  const sums = ref() as Ref<Sums | undefined>
  let latest: Query | undefined
  const list = usePagedList({
    query: () => (latest = query()),
    async load(page, limit, asked) {
      const answer = await ask({ ...asked, page, limit })
      if (answer.code !== 200) tell(answer)
      else if (asked === latest) sums.value = answer.data
      return answer
    },
    key: row => JSON.stringify(row),
    limit: 20,
  })
  const { state, rows } = list
  return { list, sums: computed(() => (state.value === 'failed' && !rows.value.length ? undefined : sums.value)) }
}
