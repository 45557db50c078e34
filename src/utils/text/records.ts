import type { ApiResponse, PageResult } from '@/utils/calls/request'

/** Waits for a page of a list and converts its rows. */
export async function convertPageRows<Row, Item>(
  loading: Promise<ApiResponse<PageResult<Row>>>,
  toItem: (row: Row) => Item,
): Promise<ApiResponse<PageResult<Item>>> {
  const answer = await loading
  return { ...answer, data: answer.data && { ...answer.data, data: (answer.data.data ?? []).map(toItem) } }
}

/**
 * Converts the answer of a service that calls the rows of a page `records`, so that it has the same form as the answers of other services.
 */
export async function convertRecordsToPage<Row>(
  loading: Promise<ApiResponse<{ records?: Row[] | null; total: number } | null>>,
): Promise<ApiResponse<PageResult<Row> | null>> {
  const answer = await loading
  return { ...answer, data: answer.data && { data: answer.data.records ?? [], total: answer.data.total } }
}
