import { ref, watch } from 'vue'
import { useStore } from '@/store'
import { getToken, storedUser } from '@/utils/calls/token'

/** Another user, or nobody, is signed in now: pages that are open load again. */
export const onUserChange = (run: () => void) => watch(() => useStore().userInfo.userId, run)

/**
 * What has been loaded for one user is loaded anew for the next, and after a login; a login that has ended leaves it alone.
 * Gives what is told of each load, `false` once it has failed. Comes after every `onUserChange`, which may have loaded it.
 */
export function forEachUser(load: () => void) {
  let asked = false
  let reader: unknown // who has it, or is about to
  watch(
    () => useStore().userInfo.userId,
    () => {
      const { userId } = storedUser()
      if (asked && userId && userId !== reader) load()
    },
    { flush: 'post' },
  )
  return (arrives = true) => {
    asked = true
    reader = arrives ? storedUser().userId : undefined
  }
}

/** Whose page this is. A login that has ended leaves it to him, so that what he has written waits for his return; another user takes it over. */
export function pageOwner() {
  const owner = ref(storedUser().userId)
  onUserChange(() => {
    owner.value = storedUser().userId ?? owner.value
  })
  return owner
}

/** Another user takes the page over: what is left of the former one goes. What a visitor has made is his after the login. */
export const onNextOwner = (run: () => void) =>
  watch(pageOwner(), (_, before) => {
    if (before) run()
  })

/** Somebody has signed in: pages that only a user can read load again. */
export const onLogin = (run: () => void) =>
  onUserChange(() => {
    if (getToken()) run()
  })
