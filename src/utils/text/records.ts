import type { ApiResponse, PageResult } from '@/utils/calls/request'

/** Leaves what passes the test: a list gives a new list, a record loses its other fields. */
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

/** The same page with its rows in other words. */
export async function pageAs<Row, Item>(
  asked: Promise<ApiResponse<PageResult<Row>>>,
  toItem: (row: Row) => Item,
): Promise<ApiResponse<PageResult<Item>>> {
  const answer = await asked
  return { ...answer, data: answer.data && { ...answer.data, data: (answer.data.data ?? []).map(toItem) } }
}

/** A page of a service that calls its rows `records`. */
export async function pageOfRecords<Row>(
  asked: Promise<ApiResponse<{ records?: Row[] | null; total: number } | null>>,
): Promise<ApiResponse<PageResult<Row> | null>> {
  const answer = await asked
  return { ...answer, data: answer.data && { data: answer.data.records ?? [], total: answer.data.total } }
}
