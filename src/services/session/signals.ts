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
 * Keeps the data of one user from being shown to the next: calls `load` again as soon as another user signs in. When a login merely
 * expires, the data stays. Call `started()` at the beginning of each load, and `failed()` when a load has failed.
 */
export function reloadForEachUser(load: () => void) {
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
 * Calls `run` when another user signs in while this page is open. `run` must clear what the previous user has entered on the page. When a
 * visitor signs in, `run` isn't called, because the texts on the page are his own.
 */
export const onOtherUserSignIn = (run: () => void) =>
  watch(usePageUserId(), (_, former) => {
    if (former) run()
  })
