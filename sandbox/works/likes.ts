// Likes and shares of works, apps and other things, and the numbers of likes, views and so on that the app shows.
import { ReactionTargetKind, addLike, addShareLog } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import { answer } from '../answers'
import { countInteractions, hasInteracted, setInteraction } from '../interactions'
import { notifyAboutUserAction, addressOfWorkPage } from '../messages/notices'
import { workOf, worksVisibleTo } from '../shopping/catalogue'
import { rewardTask } from '../studio/credits'
import type { Work } from './works'

export const isLiked = (userId: Id, type: Id, target: Id) => hasInteracted('like', userId, type, target)
export const countLikes = (type: Id, target: Id) => countInteractions('like', type, target)

/**
 * Returns how often a work was liked, collected, viewed and so on. The statistics of a shop count the views in another way, in `visits.ts`.
 */
export function workFiguresOf({ id, likes, kept, views, shares, comments, remakes }: Work) {
  const marksOf = (act: 'like' | 'keep' | 'see') => countInteractions(act, ReactionTargetKind.work, id)
  return {
    likes: likes + marksOf('like'),
    kept: kept + marksOf('keep'),
    views: views + marksOf('see'),
    shares,
    comments,
    remakes,
  }
}
export const worksBy = (author: Id, viewer: Id) => worksVisibleTo(viewer).filter(({ userId }) => sameId(userId, author))
/** How many likes an author has got for the works that everybody can see. */
export const countLikesReceivedBy = (author: Id) =>
  worksBy(author, 0).reduce((sum, work) => sum + workFiguresOf(work).likes, 0)

answer(addLike, ({ type, target, status }, { user }) => {
  const isNew = !Number(status) && !isLiked(user.userId, type, target)
  setInteraction('like', user.userId, type, target, !Number(status))
  if (isNew && type === ReactionTargetKind.work) rewardLike(user, workOf(target))
})
/** Gives the user the points for liking a work, and notifies its author. */
export function rewardLike(user: Parameters<typeof notifyAboutUserAction>[0], work?: Work) {
  rewardTask(user, '点赞作品')
  if (work) notifyAboutUserAction(user, work.userId, '收到新的赞', '赞了您的作品', addressOfWorkPage(work))
}
answer(addShareLog, ({ type, target }, { user }) => {
  const work = Number(type) === ReactionTargetKind.work && workOf(target)
  if (work) work.shares++
  else setInteraction('share', user.userId, type, target, true)
})
