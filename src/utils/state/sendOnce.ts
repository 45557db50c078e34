import { mayFollow, type ApiResponse } from '@/utils/calls/request'
import { digest, unsettled } from './unsettled'

type Rows<Row> = ApiResponse<{ data?: Row[] | null } | null>
const sent = unsettled<{ sentAt: number }>('sent')

/**
 * For adding something new. Its answer can be lost although the thing is there: the same request, sent again, first looks for it,
 * also after a reload.
 * `isNew` tells from a row's time whether it can come from the lost request; `answered`, what the platform has answered then.
 */
export function sendOnce<Body extends object, Row, Data = unknown>(
  send: (body: Body) => Promise<ApiResponse<Data>>,
  look: (body: Body) => Promise<Rows<Row>>,
  isIt: (row: Row, body: Body, isNew: (createTime?: string) => boolean) => boolean,
  answered: (row: Row) => Data = () => undefined as Data,
) {
  return async (body: Body): Promise<ApiResponse<Data>> => {
    const request = digest(body)
    const lost = sent.find(request)
    if (lost) {
      const there = await look(body)
      if (there.code !== 200) throw there
      const row = there.data?.data?.find(row => isIt(row, body, createTime => mayFollow(lost.sentAt, createTime)))
      if (row) {
        sent.put(request)
        return { ...there, data: answered(row) }
      }
    }
    return sent.during(request, lost ?? { sentAt: Date.now() }, () => send(body))
  }
}
