import * as calls from '@/api/account/login'
import { accountStore, registerUser, signIn, SMS_CODE, type Account } from '../accounts'
import { notifyAboutUserAction } from '../messages/notices'
import { answer, answerSuccess, answerPublicly, Refusal, RawAnswer } from '../answers'
import { ownerOfReferralCode } from '../partners/members'
import { addPoints } from '../studio/credits'

const refuse = (error: string, error_description: string) => new RawAnswer({ error, error_description }, 400)
const byMobile = (mobile?: string) => accountStore.users.find(user => mobile && user.mobile === mobile)
/** Creates an account for a new user. If another user has invited him, the inviter gets a notice and points. */
function registerInvited(mobile: string, inviteCode?: string) {
  const host = ownerOfReferralCode(inviteCode)
  const user = registerUser(mobile, host?.userId)
  if (host) {
    addPoints(host.userId, 20, '邀请好友')
    notifyAboutUserAction(user, host.userId, '新成员加入', '通过您的邀请注册了')
  }
  return user
}
const tokenAnswer = (user: Account) => new RawAnswer({ access_token: signIn(user) })

const SIM_NUMBER = '13800000002'
const visitor = (device: string) => Object.assign(registerUser(''), { device, nickName: '游客' })

/** The app sends passwords in the old `escape` format, such as "%u5BC6" for 密. */
const unescaped = (text: string) =>
  text.replace(/%u([0-9A-F]{4})/gi, (_, code: string) => String.fromCharCode(parseInt(code, 16)))

answerPublicly(calls.oauthTokenCall, ({ grant_type, mobile, code, username, password = '', inviteCode }) => {
  if (grant_type === 'sms_code')
    return code === SMS_CODE
      ? tokenAnswer(byMobile(mobile) ?? registerInvited(mobile!, inviteCode))
      : refuse('invalid_code', '验证码错误')
  if (grant_type === 'password') {
    const user = byMobile(username)
    return user?.password === unescaped(password) ? tokenAnswer(user) : refuse('invalid_grant', '用户名或密码错误')
  }
  // The grant type `u_verify` signs a user in with the number of his SIM card. `imei` signs in a guest, whom the platform recognises by the
  // id of his phone.
  if (grant_type === 'u_verify') return tokenAnswer(byMobile(SIM_NUMBER) ?? registerInvited(SIM_NUMBER))
  if (grant_type === 'imei')
    return tokenAnswer(accountStore.users.find(({ device }) => device === code) ?? visitor(code!))
  return refuse('unsupported_grant_type', '暂不支持此登录方式')
})
answerPublicly(calls.getAuthCode, ({ mobile }) => ({ codeId: `sms-${mobile}` }))
answer(calls.logout, (_, caller) => {
  accountStore.tokens.delete(caller.token)
})
answerPublicly(calls.forgotPassword, ({ mobile, code, newPassword }) => {
  const user = byMobile(mobile)
  if (code !== SMS_CODE || !user) return new Refusal(1003, '验证码错误')
  user.password = newPassword
})
answer(calls.updatePassword, ({ oldPassword, newPassword }, { user }) => {
  if (oldPassword !== user.password) return new Refusal(1004, '原密码错误')
  user.password = newPassword
})
answerSuccess(calls.userBindDevice)
