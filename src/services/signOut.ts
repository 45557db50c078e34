import { logout } from '@/api/login'
import { unbind } from '@/api/user'
import { pageUrl } from '@/utils/page'
import { silent } from '@/utils/request'
import { signOutLocally } from './session'

/** Ends the login on the platform and on this phone. Nothing of the user stays below: the home shell is the only page then. `closed`: the account is gone, so no refusal counts. */
export async function signOut(closed = false) {
  unbind(undefined, silent).catch(() => {}) // no more pushes to this phone
  await logout(undefined, silent).catch(failure => {
    if (!closed && failure.code !== 401) throw failure
  })
  signOutLocally()
  for (const key of ['specifications', 'draftIdSpecifications']) uni.removeStorageSync(key)
  uni.reLaunch({ url: pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex') })
}
