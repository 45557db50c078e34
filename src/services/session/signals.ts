import { ref, watch } from 'vue'
import { useStore } from '@/store'
import { getToken, storedUser } from '@/utils/calls/token'

const signedInUser = () => useStore().userInfo.userId

/** Calls `run` when another user signs in, or the user signs out. */
export const onUserChange = (run: () => void) => watch(signedInUser, run)

/** Calls `run` when a user signs in: for pages that only a signed-in user can read. */
export const onLogin = (run: () => void) =>
  onUserChange(() => {
    if (getToken()) run()
  })

/**
 * Calls `load` again when a visitor signs in, and when a user signs in again after a load has failed. Call `started()` at the beginning of
 * each load, and `failed()` when a load has failed.
 */
export function reloadAfterLogin(load: () => void) {
  let hasStarted = false
  let loadedUserId: unknown // the id of the user whose data is loaded or loading
  watch(
    signedInUser,
    () => {
      const { userId } = storedUser()
      if (hasStarted && userId && userId !== loadedUserId) load()
    },
    { flush: 'post' }, // runs this after the functions of `onUserChange`: one of them may have loaded the new user's data already
  )
  return {
    started() {
      hasStarted = true
      loadedUserId = storedUser().userId
    },
    failed() {
      loadedUserId = undefined
    },
  }
}

/**
 * The id of the user whom this page belongs to. It stays when his login expires, so that he finds his texts again when he signs in again.
 * It changes when another user signs in.
 */
export function usePageUserId() {
  const owner = ref(storedUser().userId)
  onUserChange(() => {
    owner.value = storedUser().userId ?? owner.value
  })
  return owner
}

/**
 * Calls `run` when another user signs in while this page is open. When a visitor signs in, `run` isn't called, because the texts on the
 * page are his own. Pages don't need it: `asPage` begins each of them anew for another user.
 */
export const onOtherUserSignIn = (run: () => void) =>
  watch(usePageUserId(), (_, former) => {
    if (former) run()
  })
