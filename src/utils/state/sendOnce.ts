import { mayFollow, type ApiResponse } from '@/utils/calls/request'
import { digest, unsettled } from './unsettled'

type Rows<Row> = ApiResponse<{ data?: Row[] | null } | null>
interface Sent {
  sentAt: number
  /** Rows like it that were there before. */
  known?: string[]
  /** An answer has come. */
  done?: true
}

/**
 * For adding something new. Its answer can be lost although the thing is there: the same request, sent again, first looks for it,
 * also after a reload.
 * `name`: what is added; requests of another kind can look the same. `isNew` tells from a row's time whether it can come from the
 * lost request; `answered`, what the platform has answered then.
 */
export function sendOnce<Body extends object, Row, Data = unknown>(
  name: string,
  send: (body: Body) => Promise<ApiResponse<Data>>,
  look: (body: Body) => Promise<Rows<Row>>,
  isIt: (row: Row, body: Body, isNew: (createTime?: string) => boolean) => boolean,
  answered: (row: Row) => Data = () => undefined as Data,
) {
  const sent = unsettled<Sent>(`sent/${name}`)
  const keyOf = (row: Row) => String((row as { id?: unknown }).id ?? digest(row as object))
  async function find(body: Body, { sentAt, known }: Sent) {
    const there = await look(body)
    if (there.code !== 200) throw there
    const isNew = (createTime?: string) => mayFollow(sentAt, createTime)
    const rows = (there.data?.data ?? []).filter(row => isIt(row, body, isNew) && !known?.includes(keyOf(row)))
    return { there, rows }
  }
  return async (body: Body): Promise<ApiResponse<Data>> => {
    const request = digest(body)
    const settle = () => sent.put(request, { sentAt: Date.now(), done: true })
    const last = sent.find(request)
    let mine: Sent = { sentAt: Date.now() }
    if (last && !last.done) {
      const { there, rows } = await find(body, last)
      if (rows.length) {
        settle()
        return { ...there, data: answered(rows[0]!) }
      }
      mine = last
    } else if (sent.all().some(({ sentAt, done }) => done && mine.sentAt - sentAt < 60000)) {
      // by its time, an earlier one that looks like it could be taken for this one
      const { rows } = await find(body, mine).catch(() => ({ rows: [] }))
      mine.known = rows.map(keyOf)
    }
    sent.put(request, mine)
    const answer = await send(body)
    if (answer.code === 200) settle()
    else sent.put(request)
    return answer
  }
}
