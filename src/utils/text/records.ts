import type { ApiResponse, PageResult } from '@/utils/calls/request'

/** Removes the rows of a list, or the fields of a record, that don't pass the test. A list is copied, but a record itself is changed. */
export function filter<Row>(target: Row[], test?: (row: Row, index: number) => unknown): Row[]
export function filter<Target extends object | null | undefined>(
  target: Target,
  test: (field: { key: string; value: unknown }) => unknown,
): Target
export function filter(target: unknown, test: (value: never, index: number) => unknown = value => value) {
  if (Array.isArray(target)) return target.filter(test as never)
  const record = target as Record<string, unknown> | null | undefined
  for (const key of Object.keys(record ?? {})) if (!test({ key, value: record![key] } as never, 0)) delete record![key]
  return record
}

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
