import { mayFollow, type ApiResponse } from '@/utils/calls/request'

type Rows<Row> = ApiResponse<{ data?: Row[] | null } | null>

/**
 * For adding something new. Its answer can be lost although the thing is there: the same request, sent again, first looks for it.
 * `isNew` tells from a row's time whether it can come from the lost request; `answered`, what the platform has answered then.
 */
export function sendOnce<Body, Row, Data = unknown>(
  send: (body: Body) => Promise<ApiResponse<Data>>,
  look: (body: Body) => Promise<Rows<Row>>,
  isIt: (row: Row, body: Body, isNew: (createTime?: string) => boolean) => boolean,
  answered: (row: Row) => Data = () => undefined as Data,
) {
  let lost: { request: string; at: number } | undefined
  return async (body: Body): Promise<ApiResponse<Data>> => {
    const request = JSON.stringify(body)
    if (lost?.request !== request) lost = { request, at: Date.now() }
    else {
      const { at } = lost
      const there = await look(body)
      if (there.code !== 200) throw there
      const row = there.data?.data?.find(row => isIt(row, body, createTime => mayFollow(at, createTime)))
      if (row) {
        lost = undefined
        return { ...there, data: answered(row) }
      }
    }
    const answer = await send(body)
    lost = undefined
    return answer
  }
}
