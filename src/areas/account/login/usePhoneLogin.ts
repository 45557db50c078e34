import { computed, reactive, ref } from 'vue'
import { useSmsCode } from '@/components/fields/useSmsCode'
import { IOSVisitorLogin, type TokenReply, codeLogin, passwordLogin } from '@/api/account/login'
import { callIosPlugin, getTokenParameter } from '@/platform/plugins'
import { isIos } from '@/platform/system'
import { completeLoginAndReturn, type LoginWay } from '@/services/session/finishLogin'
import { getInvitationCode } from '@/utils/pages/invitation'
import { rememberCurrentPage } from '@/utils/pages/page'
import { isMobileNumber } from '@/utils/text/text'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { writeStorage } from '@/platform/phoneStorage'

/** `oneClick` logs the user in with the number of his SIM card. */
export const LoginType = { oneClick: 1, code: 2, password: 3 } as const
export type LoginType = (typeof LoginType)[keyof typeof LoginType]

/** Logs the user in without an account. Only iPhones offer this. */
export async function logInAsVisitor() {
  const {
    data: { uuid },
  } = await callIosPlugin('PVDeviceIdentification', getTokenParameter())
  writeStorage('uuid', JSON.stringify(uuid))
  return IOSVisitorLogin({ code: uuid })
}

export function usePhoneLogin(loginType: () => LoginType, isShare: () => boolean) {
  const form = reactive({ phone: '', code: '', password: '' })
  const checked = ref(false)
  const hinted = ref(false)
  const shaking = ref(false)
  const sms = useSmsCode(5)
  const { busy, run } = useBusy()

  function checkAgreement(shake: boolean) {
    if (checked.value) return true
    hinted.value = true
    if (shake) {
      shaking.value = true
      setTimeout(() => {
        shaking.value = false
      }, 300)
    }
    return false
  }

  function problem() {
    const phone = form.phone.trim()
    if (!phone) return '手机号不能为空!'
    if (!isMobileNumber(phone)) return '请输入正确的手机号!'
    if (loginType() === LoginType.password) return form.password.trim() ? '' : '密码不能为空!'
    return form.code.trim() ? '' : '请获取验证码!'
  }

  /**
   * The token of a login whose user record couldn't be loaded yet. It is kept for the next try, because an SMS code can be used only once.
   */
  let lastLogin: { request: string; token: string } | undefined
  const send = (
    way: LoginWay,
    requestToken: () => Promise<TokenReply & { message: string }>,
    failureText: (reply: TokenReply & { message: string }) => string,
  ) =>
    run(async () => {
      const isHere = rememberCurrentPage()
      const request = JSON.stringify([way, form])
      if (lastLogin?.request !== request) {
        const reply = await withLoadingCover(requestToken, '登录中')
        if (!reply.access_token) return toast(failureText(reply))
        lastLogin = { request, token: reply.access_token }
      }
      await completeLoginAndReturn(lastLogin.token, way, isShare(), isHere)
      lastLogin = undefined
    })

  function login() {
    const reason = problem()
    if (reason) return toast(reason)
    if (!checkAgreement(true)) return
    const mobile = form.phone.trim()
    const inviteCode = getInvitationCode()
    if (loginType() === LoginType.password) {
      return send(
        'password',
        () => passwordLogin({ mobile, password: form.password, inviteCode }),
        reply => (reply.error === 'invalid_grant' ? '用户名或密码错误' : reply.error_description || reply.message),
      )
    }
    return send(
      'code',
      () =>
        codeLogin({
          grant_type: 'sms_code',
          scope: 'all',
          mobile,
          code: form.code.trim(),
          id: sms.codeId.value,
          platform: isIos() ? 'Yondrelum_ios' : 'Yondrelum_android',
          inviteCode,
        }),
      reply => reply.message,
    )
  }

  return {
    form,
    checked,
    shaking,
    sms,
    busy,
    login,
    hint: computed(() => hinted.value && !shaking.value && !checked.value),
    visit: () => {
      if (checkAgreement(false)) send('visitor', logInAsVisitor, () => '账号或密码错误')
    },
  }
}
