import { draftKey, REFUSED } from '@/utils/calls/token'
import { confirm } from '@/utils/pages/confirm'
import { reasonOf } from '@/utils/text/text'
import { timeAgo } from '@/utils/text/time'
import type { Id } from '@/utils/text/id'
import { keep, kept } from './keep'

/** After a day, nobody asks about a lost answer any more: by then the user has seen how it ended. */
const DAY = 86400000

/** Turns a lost connection into an error that says: the request may have succeeded all the same. */
export const withoutAnswer = (name: string, failure: unknown) =>
  reasonOf(failure).startsWith('网络错误') ? new Error(`网络错误，${name}可能已经提交`) : failure

const markOf = (name: string, subject: Id) => draftKey(`sent/${name}/${subject}`)

/** The last request of this kind, if its answer is missing: for callers that can find out by themselves whether it has succeeded. They then `forget` it, so that the user isn't asked about it. */
export function unansweredRequest(name: string, subject: Id = '') {
  const mark = markOf(name, subject)
  return Date.now() - Number(kept(mark)) < DAY ? { forget: () => keep(mark) } : undefined
}

/**
 * Sends a request that costs money or points or creates something, and protects the user from doing it twice when the answer was lost.
 *
 * The phone remembers when the request was sent until its answer arrives, also after a restart. Meanwhile the user is asked before another
 * of the same kind is sent. If he declines, this rejects with "cancel", which `tell` doesn't show.
 *
 * @param name What the user reads of it in that question, such as "提现申请". Each kind needs a name of its own.
 * @param place The page where he can check whether the first one has succeeded, as the app calls it. Leave it out if that is the page itself.
 * @param subject The id of what the request is about, such as the work that is commented on: a request about another subject is no repetition.
 */
export async function sendOnce<Answer>(name: string, send: () => Promise<Answer>, place = '', subject: Id = '') {
  const key = markOf(name, subject) // read now: the user may be signed out when the answer comes
  const unanswered = Number(kept(key))
  if (Date.now() - unanswered < DAY) {
    const hint = place && `，可在“${place}”中查看`
    const message = `${timeAgo(unanswered)}提交的${name}没有收到结果，可能已经成功${hint}。是否再次提交？`
    if (!(await confirm({ title: '提示', message, confirmTxt: '再次提交' }))) throw new Error('cancel')
  }
  const sentAt = Date.now()
  keep(key, sentAt)
  /** Forgets this request, but not a newer one of the same kind, which may still be waiting for its own answer. */
  const forget = () => {
    if (kept(key) === sentAt) keep(key)
  }
  const answer = await send().catch(failure => {
    if (failure === REFUSED) forget() // it had no effect
    throw withoutAnswer(name, failure)
  })
  forget()
  return answer
}
