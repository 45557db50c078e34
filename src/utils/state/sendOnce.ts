import { isOffline } from '@/platform/failure'
import type { ApiResponse } from '@/utils/calls/request'
import { getUserStorageKey, TOKEN_REFUSED } from '@/utils/calls/token'
import { confirm } from '@/utils/pages/confirm'
import { getFailureReason } from '@/utils/text/refusals'
import { formatTimeAgo } from '@/utils/text/time'
import type { Id } from '@/utils/text/id'
import { writeStorage, readStorage } from '@/platform/phoneStorage'
import { toast } from './toast'

/** After this time, the user isn't asked about a lost answer any more: he has seen by then whether the request has succeeded. */
const DAY = 86400000

/** The error of a request that was never sent, because the phone has no network. */
export const NO_NETWORK = { code: 0, data: null, message: '没有网络，请检查网络后重试' }

const placeHint = (place: string) => place && `，可在“${place}”中查看`

/**
 * Sends a request. When its answer is lost, the error says that the request may have succeeded, and where the user can check that. Without
 * a network it rejects with `NO_NETWORK`.
 *
 * @param name The name of the request for the user, such as "提现申请".
 * @param place The name of the page where the user can check it, as the app shows it. Leave it out if the user is already on that page.
 */
export async function sendAndExplainLostAnswer<Answer>(name: string, send: () => Promise<Answer>, place = '') {
  const wasOffline = isOffline() // the network is checked now, because it may be back when the request has failed
  return send().catch(async failure => {
    if (!getFailureReason(failure).startsWith('网络错误')) throw failure
    throw (await wasOffline) ? NO_NETWORK : new Error(`网络错误，${name}可能已经提交${placeHint(place)}`)
  })
}

/** The record of a request that the phone keeps until the answer arrives. */
interface Unanswered {
  sentAt: number
  /** How many entries the list had when the request was sent. `addEntryOnce` only counts the entries that equal the new one. */
  listed: number
}

const keyOf = (name: string, subject: Id) => getUserStorageKey(`sent/${name}/${subject}`)
function unanswered(key: string) {
  const last: Unanswered | undefined = readStorage(key) || undefined
  return last && Date.now() - last.sentAt < DAY ? last : undefined
}

/**
 * Returns the last request of this kind if its answer is missing. It is for callers that can find out themselves whether the request has
 * succeeded: then they call `forget`, and the user isn't asked about it.
 */
export function findUnansweredRequest(name: string, subject: Id = '') {
  const key = keyOf(name, subject)
  const last = unanswered(key)
  return last && { listed: last.listed, forget: () => writeStorage(key) }
}

/**
 * Sends a request that costs money or points or creates something, and protects the user from doing it twice when the answer was lost.
 *
 * The phone remembers when the request was sent until its answer arrives, also after a restart. Until then, the user is asked before
 * another request of the same kind is sent. If he declines, this rejects with "cancel", which `tellUser` doesn't show.
 *
 * @param name The name of the request in that question, such as "提现申请". Each kind of request needs its own name.
 * @param place The name of the page where the user can check whether the first request has succeeded. Leave it out if he is already on that
 * page.
 * @param subject The id of the thing that the request is about, such as the document that is paid. A request about another thing is no
 * repetition.
 * @param listed The number of entries in the list to which the request adds an entry. `findUnansweredRequest` returns this number.
 */
export async function sendOnce<Answer>(
  name: string,
  send: () => Promise<Answer>,
  place = '',
  subject: Id = '',
  listed = 0,
) {
  const key = keyOf(name, subject) // the storage key is read now, because the user may be signed out when the answer comes
  const last = unanswered(key)
  if (last) {
    const message = `${formatTimeAgo(last.sentAt)}提交的${name}没有收到结果，可能已经成功${placeHint(place)}。是否再次提交？`
    if (!(await confirm({ title: '提示', message, confirmTxt: '再次提交' }))) throw new Error('cancel')
  }
  const sentAt = Date.now()
  writeStorage(key, { sentAt, listed })
  /**
   * Deletes the record of this request, unless a newer request of the same kind has replaced it. With `former`, the record of the request
   * before this one is stored again.
   */
  const forget = (former?: Unanswered) => {
    if (readStorage(key).sentAt === sentAt) writeStorage(key, former)
  }
  const answer = await sendAndExplainLostAnswer(name, send, place).catch(failure => {
    // The platform has not carried out this request, so the user can send it again without a warning. After a fault in the app's own code,
    // he is asked, because it may have happened after the platform's answer.
    if (failure === TOKEN_REFUSED || failure === NO_NETWORK) forget(last)
    throw failure
  })
  forget()
  return answer
}

/**
 * Like `sendOnce`, but for adding an entry to a list on the same page, such as a comment. When the answer was lost, the user is asked
 * before he adds the same entry again, but not before he adds a different one.
 *
 * @param listed The number of entries in the list that equal the new one. If it has grown since the first request was sent, that request
 * has succeeded. Then nothing is sent, and this returns a success without data, so that the form closes.
 */
export async function addEntryOnce<Entry extends object, Data>(
  name: string,
  entry: Entry,
  add: (entry: Entry) => Promise<ApiResponse<Data>>,
  listed: number,
): Promise<ApiResponse<Data | undefined>> {
  const subject = JSON.stringify(entry)
  const last = findUnansweredRequest(name, subject)
  if (!last || listed <= last.listed) return sendOnce(name, () => add(entry), '', subject, listed)
  last.forget()
  const message = `${name}已提交成功，无需再次提交`
  setTimeout(() => toast(message)) // a moment later, because the message of the page would replace it
  return { code: 200, data: undefined, message }
}
