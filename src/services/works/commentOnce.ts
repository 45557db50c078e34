import { findPageCommentsByTarget } from '@/api/shopping/shopping'
import { type NewComment, createWorkComment } from '@/api/works/works'
import { storedUser } from '@/utils/calls/token'
import { sendOnce } from '@/utils/state/sendOnce'
import { sameId } from '@/utils/text/id'

/** Posts comments that are listed with the newest first: on articles and applications. */
export const commentOnce = () =>
  sendOnce(
    'comment',
    (comment: NewComment) => createWorkComment(comment),
    async ({ target, type }) => {
      const { data, ...answer } = await findPageCommentsByTarget({ target, type, score: 0, page: 1, limit: 10 })
      return { ...answer, data: data?.commentList }
    },
    ({ userId, createTime, ...listed }, { content }, isNew) =>
      sameId(userId, storedUser().userId) && (listed.content ?? '') === content && isNew(createTime),
  )
