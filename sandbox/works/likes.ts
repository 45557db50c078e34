// likes of works, applications and other things
import { addLike } from '@/api/works/works'
import type { Id } from '@/utils/text/id'
import { answer } from '../answers'
import { world } from '../world'

const nothing = () => ({ given: new Set<string>() })
const likes = world({ full: nothing, empty: nothing })
const keyOf = (userId: Id, type: Id, target: Id) => `${type}/${target}/${userId}`

export const isLiked = (userId: Id, type: Id, target: Id) => likes.given.has(keyOf(userId, type, target))
export const likesOf = (type: Id, target: Id) =>
  [...likes.given].filter(key => key.startsWith(keyOf('', type, target))).length

answer(addLike, ({ type, target, status }, { user }) => {
  const key = keyOf(user.userId, type, target)
  if (Number(status)) likes.given.delete(key)
  else likes.given.add(key)
  return null
})
