import { ref } from 'vue'
import { codeLogin } from '@/api/account/login'
import { useSmsCode } from '@/components/fields/useSmsCode'
import { env } from '@/env'
import { isIos } from '@/platform/system'
import { leaveForWebPage } from '@/platform/websites'
import { completeLogin } from '@/services/session/finishLogin'
import { signOutLocally } from '@/services/session/session'
import { agreementPageUrl } from '@/services/pages/webViewer'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { confirm } from '@/utils/pages/confirm'
import { storeInvitation } from '@/utils/pages/invitation'
import { sleep } from '@/utils/state/timing'
import { isMobileNumber } from '@/utils/text/text'
import { getFailureReason } from '@/utils/text/refusals'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'

const LOGIN = 5

export const termsLink = { name: '用户服务协议', url: agreementPageUrl('/agreement', '用户服务协议') }
export const privacyLink = { name: '隐私政策', url: agreementPageUrl('/privacy', '隐私政策') }

/** The login on the page that an invitation opens. */
export function useInviteLogin() {
  const phone = ref('')
  const code = ref('')
  const checked = ref(false)
  const sms = useSmsCode(LOGIN)
  const { busy, run } = useBusy()
  let isShare = false
  let inviteCode = ''

  async function login() {
    const mobile = phone.value.trim()
    if (!mobile) return toast('手机号不能为空!')
    if (!isMobileNumber(mobile)) return toast('请输入正确的手机号!')
    if (!code.value.trim()) return toast('请获取验证码!')
    checked.value ||= await confirm({
      title: '服务协议与隐私条款',
      message: '为保障你的合法权益，请阅读并同意',
      agreements: [termsLink, privacyLink],
      confirmTxt: '同意',
      cancelTxt: '不同意',
    })
    if (!checked.value) return
    await run(async () => {
      const reply = await withLoadingCover(
        () =>
          codeLogin({
            grant_type: 'sms_code',
            scope: 'all',
            mobile,
            code: code.value.trim(),
            id: sms.codeId.value,
            inviteCode,
          }),
        '登录中',
      )
      if (!reply.access_token) return toast(reply.error_description || getFailureReason(reply))
      signOutLocally() // signs out first, because another user may still be signed in
      // A failure doesn't matter here: the user has an account now, and logs in again in the app that he downloads.
      await completeLogin(reply.access_token, 'code', isShare).catch(ignoreFailure)
      if (isShare) await sleep(1500) // the user must have time to read the message about his gift, before another site opens
      const { APPLE_DOWNLOAD_URL, ANDROID_DOWNLOAD_URL } = env.PU_GONG_YIN
      leaveForWebPage(isIos() ? APPLE_DOWNLOAD_URL : ANDROID_DOWNLOAD_URL)
    })
  }
  return {
    phone,
    code,
    checked,
    sms,
    busy,
    /** Stores the invitation code from the link that has opened the page. A link without a code doesn't replace an earlier invitation. */
    open(query: Record<string, string> = {}) {
      isShare = !!query.isShare
      inviteCode = query.inviteCode ?? ''
      if (inviteCode) storeInvitation({ ...query, timestamp: Date.now() })
    },
    login,
  }
}
