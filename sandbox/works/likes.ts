// likes of works, applications and other things
import { TargetKind, addLike } from '@/api/works/works'
import type { Id } from '@/utils/text/id'
import { answer } from '../answers'
import { countOf, isMarked, setMark } from '../marks'
import { tellAuthor, workPage } from '../messages/notices'
import { workOf } from '../shopping/catalogue'

export const isLiked = (userId: Id, type: Id, target: Id) => isMarked('like', userId, type, target)
export const likesOf = (type: Id, target: Id) => countOf('like', type, target)

answer(addLike, ({ type, target, status }, { user }) => {
  const isNew = !Number(status) && !isLiked(user.userId, type, target)
  setMark('like', user.userId, type, target, !Number(status))
  if (isNew && type === TargetKind.work)
    tellAuthor(user, workOf(target)?.userId, '收到新的赞', '赞了您的作品', workPage(target))
  return null
})
