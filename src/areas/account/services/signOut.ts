import { logout } from '@/api/account/login'
import { unbind } from '@/api/account/user'
import { openHome } from '@/utils/pages/page'
import { silent } from '@/utils/calls/request'
import { sleep } from '@/utils/state/timing'
import { clearStorage, signOutLocally } from '@/services/session/session'

/** Ends the login on the platform and on this phone. Nothing of the user stays below: the home shell is the only page then. `closed`: the account is gone, so no refusal counts. */
export async function signOut(closed = false) {
  // no more pushes to this phone; the platform refuses it once the login has ended
  await Promise.race([unbind(undefined, silent).catch(() => {}), sleep(2000)])
  await logout(undefined, silent).catch(failure => {
    if (!closed && failure.code !== 401) throw failure
  })
  clearStorage()
  signOutLocally()
  openHome(0, 'alone')
}
