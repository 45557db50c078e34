import { onScopeDispose, ref } from 'vue'
import { checkoutUserCodeFun, getUserCityPartner } from '@/api/partners/members'
import { silent } from '@/utils/calls/request'
import { debounce } from '@/utils/state/timing'
import { tell, toast } from '@/utils/state/toast'

/** The code of the city partner whom a consultant belongs to. Only the text that was checked counts as right. `changed` hears that it may be another one now. */
export function useParentCode(start: string, changed: () => void) {
  const text = ref(start)
  const right = ref(start)
  const suggestions = ref<string[]>([])
  const suggesting = ref(false)
  const isRight = () => !!text.value.trim() && text.value.trim() === right.value
  let timer: ReturnType<typeof setTimeout> | undefined
  let checks = 0
  let due = '' // the text whose check is still to come

  let asked = 0
  async function suggest() {
    const mine = ++asked
    const answer = await getUserCityPartner({ userCode: text.value.trim() }, silent).catch(() => undefined)
    if (mine === asked && answer?.code === 200) suggestions.value = answer.data ?? []
  }
  const suggestSoon = debounce(suggest, 1000)
  suggest()

  async function verifyPId() {
    clearTimeout(timer)
    const mine = ++checks
    const code = text.value.trim()
    due = code
    const answer = await checkoutUserCodeFun({ code }).catch((lost: unknown) => {
      if (mine === checks) tell(lost)
    })
    if (mine !== checks) return
    due = ''
    if (!answer || code !== text.value.trim()) return
    if (answer.code === 200 && answer.data) right.value = code
    else toast('城市合伙人编码错误')
  }
  function forget() {
    right.value = ''
    changed()
  }
  onScopeDispose(() => clearTimeout(timer))
  return {
    text,
    suggestions,
    suggesting,
    /** Whether the text, as it stands now, is the code of a city partner. */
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
      if (!code || code === due) return
      forget()
      clearTimeout(timer)
      checks++ // a check of another text no longer counts
      due = code
      timer = setTimeout(verifyPId, 3000)
    },
    choose(code: string) {
      text.value = code
      suggesting.value = false
      forget()
      return verifyPId()
    },
    /** Checks the text at once, for a form that is being sent. */
    settle: () => (isRight() ? undefined : verifyPId()),
  }
}
