import { draftKey } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'
import { parseJson } from '@/utils/text/text'

const DAY = 86400000
/**
 * Keeps what was sent and has not ended, each under its request; on the phone and for its user, as neither a reload nor a
 * lost answer may pay twice.
 */
export const unsettled = <Sent extends { sentAt: number }>(name: string) => ({
  all: () =>
    parseJson<(Sent & { request: string })[]>(uni.getStorageSync(draftKey(name)), []).filter(
      ({ sentAt }) => Date.now() - sentAt < DAY,
    ),
  find(request: Id) {
    return this.all().find(sent => sent.request === String(request))
  },
  /** Without `sent` it forgets the request. */
  put(request: Id, sent?: Sent) {
    const others = this.all().filter(other => other.request !== String(request))
    uni.setStorageSync(
      draftKey(name),
      JSON.stringify(sent ? [...others, { ...sent, request: String(request) }] : others),
    )
  },
})
