import { draftKey } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'
import { parseJson } from '@/utils/text/text'
import { keep, kept } from './keep'

const DAY = 86400000

/** Keeps what has not ended, each under its id; on the phone and for its user, as a reload must not pay twice. */
export const unsettled = <Sent extends { sentAt: number }>(name: string) => {
  const place = () => draftKey(`sent/${name}`)
  const all = () =>
    parseJson<(Sent & { id: string })[]>(kept(place()), []).filter(({ sentAt }) => Date.now() - sentAt < DAY)
  return {
    find: (id: Id) => all().find(sent => sent.id === String(id)),
    /** Without `sent` it forgets it. */
    put(id: Id, sent?: Sent) {
      const others = all().filter(other => other.id !== String(id))
      keep(place(), JSON.stringify(sent ? [...others, { ...sent, id: String(id) }] : others))
    },
  }
}
