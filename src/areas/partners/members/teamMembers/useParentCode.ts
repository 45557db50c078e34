import { onScopeDispose, ref } from 'vue'
import { checkoutUserCodeFun, getUserCityPartner } from '@/api/partners/members'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { debounce } from '@/utils/state/timing'
import { tellUser, toast } from '@/utils/state/toast'

/**
 * The field for the code of the city partner to whom a consultant belongs. Only a code that the platform has confirmed counts as right.
 * @param onChange Called when the user may have entered another code.
 */
export function useCityPartnerCode(start: string, onChange: () => void) {
  const text = ref(start)
  const checkedCode = ref(start)
  const suggestions = ref<string[]>([])
  const suggesting = ref(false)
  const isRight = () => !!text.value.trim() && text.value.trim() === checkedCode.value
  let timer: ReturnType<typeof setTimeout> | undefined
  const startCheck = trackLatestRequest()
  let scheduledCode = '' // the code of a city partner that the timer is about to check

  const startSuggestion = trackLatestRequest()
  async function suggest() {
    const isLatest = startSuggestion()
    const answer = await getUserCityPartner({ userCode: text.value.trim() }, inBackground).catch(ignoreFailure)
    if (isLatest() && answer?.code === 200) suggestions.value = answer.data ?? []
  }
  const suggestSoon = debounce(suggest, 1000)
  suggest()

  async function verifyPId() {
    clearTimeout(timer)
    const isLatest = startCheck()
    const code = text.value.trim()
    scheduledCode = code
    const answer = await checkoutUserCodeFun({ code }).catch((failure: unknown) => {
      if (isLatest()) tellUser(failure)
    })
    if (!isLatest()) return
    scheduledCode = ''
    if (!answer || code !== text.value.trim()) return
    if (answer.code === 200 && answer.data) checkedCode.value = code
    else toast('城市合伙人编码错误')
  }
  function forget() {
    checkedCode.value = ''
    onChange()
  }
  onScopeDispose(() => clearTimeout(timer))
  return {
    text,
    suggestions,
    suggesting,
    /** Returns whether the current text is the confirmed code of a city partner. */
    isRight,
    focus() {
      suggesting.value = true
      forget()
    },
    type() {
      suggesting.value = true
      suggestSoon()
    },
    leave() {
      const code = text.value.trim()
      if (!code || code === scheduledCode) return
      forget()
      clearTimeout(timer)
      startCheck() // the answer to a check that is still running will be ignored, because the user has changed the code
      scheduledCode = code
      timer = setTimeout(verifyPId, 3000)
    },
    choose(code: string) {
      text.value = code
      suggesting.value = false
      forget()
      return verifyPId()
    },
    /**
     * Checks the typed code of the city partner now, unless the platform has already confirmed this code. To be called before the form is
     * sent.
     */
    settle: () => (isRight() ? undefined : verifyPId()),
  }
}
