import { draftKey, REFUSED } from '@/utils/calls/token'
import { confirm } from '@/utils/pages/confirm'
import { reasonOf } from '@/utils/text/text'
import { timeAgo } from '@/utils/text/time'

/**
 * Sends what costs something or adds something. Its answer can be lost although the platform has done it: until one has come,
 * also after a reload, the user is asked before the next of its kind goes out. `name` is what he reads of it.
 * When he doesn't want another one, it ends quietly.
 */
export async function sendOnce<Answer>(name: string, send: () => Promise<Answer>) {
  const place = draftKey(`sent/${name}`) // he may be signed out by the end
  const last = uni.getStorageSync(place)
  const message = `${timeAgo(last)}提交的${name}没有收到结果，可能已经成功。是否再次提交？`
  if (last && !(await confirm({ title: '提示', message, confirmTxt: '再次提交' }))) throw new Error('cancel')
  uni.setStorageSync(place, Date.now())
  const answer = await send().catch(failure => {
    if (failure === REFUSED) uni.removeStorageSync(place)
    throw reasonOf(failure).startsWith('网络错误') ? new Error(`网络错误，${name}可能已经提交`) : failure
  })
  uni.removeStorageSync(place)
  return answer
}
