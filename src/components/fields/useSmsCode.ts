import { onUnmounted, ref } from 'vue'
import { type SmsCodePurpose, getAuthCode } from '@/api/account/login'
import { isMobileNumber } from '@/utils/text/text'
import { everySecond } from '@/utils/state/timing'
import { tellUser, toast } from '@/utils/state/toast'

/**
 * Requests an SMS code, at most once a minute. `codeId` has to be sent together with the code. `seconds` is 0 when the user can request
 * another code.
 */
export function useSmsCode(type: SmsCodePurpose) {
  const codeId = ref('')
  const seconds = ref(0)
  let endClock = () => {}

  function stop() {
    endClock()
    seconds.value = 0
  }
  async function request(mobile: string) {
    if (seconds.value) return
    if (!isMobileNumber(mobile)) return toast('请输入正确的手机号!')
    seconds.value = 59
    endClock = everySecond(passed => {
      seconds.value = 59 - passed
      if (seconds.value <= 0) stop()
    })
    const answer = await getAuthCode({ type, mobile }).catch(reason => reason)
    if (answer.code === 200) return void (codeId.value = answer.data?.codeId ?? '')
    stop()
    tellUser(answer)
  }
  onUnmounted(stop)
  return { codeId, seconds, request, stop }
}
