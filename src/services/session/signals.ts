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
 * Keeps the data of one user from being shown to the next: calls `load` again as soon as another user signs in.
 * When a login merely expires, the data stays. Report each load with `started()`, and with `failed()` when it fails.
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
    { flush: 'post' }, // this runs after all functions of `onUserChange`, because one of them may have loaded the data already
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
 * Calls `run` when another user signs in while this page is open. `run` must clear the entries of the previous user. It isn't called when a
 * visitor signs in, so that his entries stay.
 */
export const onOtherUserSignIn = (run: () => void) =>
  watch(usePageUserId(), (_, former) => {
    if (former) run()
  })
