// likes and shares of works, applications and other things, and what they come to
import { TargetKind, addLike, addShareLog } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import { answer } from '../answers'
import { countOf, isMarked, setMark } from '../marks'
import { tellAuthor, workPage } from '../messages/notices'
import { workOf, worksFor } from '../shopping/catalogue'
import { reward } from '../studio/credits'
import type { Work } from './works'

export const isLiked = (userId: Id, type: Id, target: Id) => isMarked('like', userId, type, target)
export const likesOf = (type: Id, target: Id) => countOf('like', type, target)

/** The figures of a work, on whatever screen it stands. */
export function totalsOf({ id, likes, kept, views, shares, comments, remakes }: Work) {
  const since = (act: 'like' | 'keep' | 'see') => countOf(act, TargetKind.work, id)
  return {
    likes: likes + since('like'),
    kept: kept + since('keep'),
    views: views + since('see'),
    shares,
    comments,
    remakes,
  }
}
export const worksBy = (author: Id, viewer: Id) => worksFor(viewer).filter(({ userId }) => sameId(userId, author))
/** The likes of all that others see of him. */
export const praisedFor = (author: Id) => worksBy(author, 0).reduce((sum, work) => sum + totalsOf(work).likes, 0)

answer(addLike, ({ type, target, status }, { user }) => {
  const isNew = !Number(status) && !isLiked(user.userId, type, target)
  setMark('like', user.userId, type, target, !Number(status))
  if (isNew && type === TargetKind.work) greet(user, workOf(target))
})
/** Somebody likes a work: its author hears of it. */
export function greet(user: Parameters<typeof tellAuthor>[0], work?: Work) {
  reward(user, '点赞作品')
  if (work) tellAuthor(user, work.userId, '收到新的赞', '赞了您的作品', workPage(work))
}
answer(addShareLog, ({ type, target }, { user }) => {
  const work = Number(type) === TargetKind.work && workOf(target)
  if (work) work.shares++
  else setMark('share', user.userId, type, target, true)
})
