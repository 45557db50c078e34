import { ref, watch } from 'vue'
import { newUserActivity } from '@/api/home/home'
import { useStore } from '@/store'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'

const emptyActivity = () => ({ newUser: false, usableAmount: 0 })

// All pages that offer red packets share this state. So packets that the user has claimed on one page aren't offered on the next.
const activity = ref(emptyActivity())
const open = ref(false)
let closeCount = 0
watch(open, opens => !opens && closeCount++, { flush: 'sync' })

/** The red packets of the signed-in user. While `open` is true, a dialog offers them to a new user. */
export function useNewUserRedPackets() {
  const store = useStore()
  async function load() {
    if (!store.isLogin) {
      activity.value = emptyActivity()
      open.value = false
      return
    }
    const closeCountBefore = closeCount
    const answer = await newUserActivity(undefined, inBackground).catch(ignoreFailure)
    if (answer?.code !== 200 || !store.isLogin) return
    activity.value = answer.data ?? emptyActivity()
    if (closeCountBefore === closeCount) open.value = activity.value.newUser // if the user has closed the dialog meanwhile, it stays closed
  }
  watch(() => store.isLogin, load, { immediate: true })
  return { activity, open, load }
}
