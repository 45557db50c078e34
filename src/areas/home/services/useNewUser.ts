import { ref, watch } from 'vue'
import { newUserActivity } from '@/api/home/home'
import { useStore } from '@/store'
import { silent } from '@/utils/calls/request'

const nothing = () => ({ newUser: false, usableAmount: 0 })

// shared by all pages that offer red packets: what was claimed on one is not offered on the next
const activity = ref(nothing())
const open = ref(false)
let closings = 0
watch(open, opens => !opens && closings++, { flush: 'sync' })

/** The red packets of the signed-in user; `open` shows the popup in which a new one claims them. */
export function useNewUser() {
  const store = useStore()
  async function load() {
    if (!store.isLogin) {
      activity.value = nothing()
      open.value = false
      return
    }
    const before = closings
    const answer = await newUserActivity(undefined, silent).catch(() => undefined)
    if (answer?.code !== 200 || !store.isLogin) return
    activity.value = answer.data ?? nothing()
    if (before === closings) open.value = activity.value.newUser // not again, where it was just closed
  }
  watch(() => store.isLogin, load, { immediate: true })
  return { activity, open, load }
}
