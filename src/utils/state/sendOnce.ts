import { draftKey, REFUSED } from '@/utils/calls/token'
import { confirm } from '@/utils/pages/confirm'
import { reasonOf } from '@/utils/text/text'
import { timeAgo } from '@/utils/text/time'
import { keep, kept } from './keep'

/** What the user hears where no answer came: it may have been done. */
export const withoutAnswer = (name: string, failure: unknown) =>
  reasonOf(failure).startsWith('网络错误') ? new Error(`网络错误，${name}可能已经提交`) : failure

/**
 * Sends what costs something or adds something. Its answer can be lost although the platform has done it: until one has come,
 * also after a reload, the user is asked before the next of its kind goes out. `name` is what he reads of it, and no other kind's;
 * `place` is what the app calls the place where he finds it, unless that is the page itself. When he doesn't want another one, it ends quietly.
 */
export async function sendOnce<Answer>(name: string, send: () => Promise<Answer>, place = '') {
  const mine = draftKey(`sent/${name}`) // he may be signed out by the end
  const last = kept(mine)
  const hint = place && `，可在“${place}”中查看`
  const message = `${timeAgo(last)}提交的${name}没有收到结果，可能已经成功${hint}。是否再次提交？`
  if (last && !(await confirm({ title: '提示', message, confirmTxt: '再次提交' }))) throw new Error('cancel')
  keep(mine, Date.now())
  const answer = await send().catch(failure => {
    if (failure === REFUSED) keep(mine)
    throw withoutAnswer(name, failure)
  })
  keep(mine)
  return answer
}
