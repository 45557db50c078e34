// the user's own account: profile, certification, the end of it
import { getUserAuthenticationInfo, unbind, userInfoLogOff, userInfoUpd } from '@/api/user'
import { people } from './accounts'
import { answer, done, Refusal } from './answers'

answer(userInfoUpd, (change, { user }) => {
  if (change.nickName?.includes('官方')) return new Refusal(415, '内容包含敏感词')
  Object.assign(user, change)
  return null
})
answer(getUserAuthenticationInfo, (_, { user }) => ({ authenticationStatus: user.authenticationStatus, enterpriseAuthenticationStatus: user.storeName ? 2 : 0 }))
done(unbind)
answer(userInfoLogOff, (_, { user }) => {
  people.users = people.users.filter(({ userId }) => userId !== user.userId)
  people.tokens = new Map([...people.tokens].filter(([, userId]) => userId !== user.userId))
  return null
})
