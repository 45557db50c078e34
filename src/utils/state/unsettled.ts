import { isPlainObject, sortBy } from 'es-toolkit'
import { draftKey, REFUSED } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'
import { parseJson } from '@/utils/text/text'

const DAY = 86400000
/** A form that was kept on the phone has its fields in another order. */
const sorted = (_: string, value: unknown) =>
  isPlainObject(value) ? Object.fromEntries(sortBy(Object.entries(value), [0])) : value
/** Stands for a request that is too long to be kept, or too private. */
export const digest = (request: object) =>
  Array.from(JSON.stringify(request, sorted)).reduce(
    (sum, letter) => (Math.imul(sum, 31) + letter.codePointAt(0)!) | 0,
    0,
  )

/**
 * Keeps what was sent and has not ended, each under its request; on the phone and for its user, as neither a reload nor a
 * lost answer may pay twice or make a second one. A form that one comes back to may send another request for the same wish:
 * where that can be, the last one is kept under a name.
 */
export const unsettled = <Sent extends { sentAt: number }>(name: string) => {
  const key = () => draftKey(`sent/${name}`)
  const all = (place = key()) =>
    parseJson<(Sent & { request: string })[]>(uni.getStorageSync(place), []).filter(
      ({ sentAt }) => Date.now() - sentAt < DAY,
    )
  /** Without `sent` it forgets the request. */
  function put(request: Id, sent?: Sent, place = key()) {
    const others = all(place).filter(other => other.request !== String(request))
    uni.setStorageSync(place, JSON.stringify(sent ? [...others, { ...sent, request: String(request) }] : others))
  }
  return {
    all,
    find: (request: Id) => all().find(sent => sent.request === String(request)),
    put,
    /** Sends it, and keeps it until an answer has come. */
    async during<Answer>(request: Id, sent: Sent, send: () => Promise<Answer>) {
      const place = key() // the user may be signed out by then
      put(request, sent, place)
      const answer = await send().catch(failure => {
        if (failure === REFUSED) put(request, undefined, place)
        throw failure
      })
      put(request)
      return answer
    },
  }
}
