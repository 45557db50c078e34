import { logout } from '@/api/account/login'
import { unbind } from '@/api/account/user'
import { openHome } from '@/utils/pages/page'
import { inBackground } from '@/utils/calls/request'
import { sleep } from '@/utils/state/timing'
import { clearStorage, signOutLocally } from '@/services/session/session'
import { ignoreFailure, reportFault } from '@/utils/calls/reportFault'

/**
 * Ends the login on the platform and on this phone. Then it opens the home page and closes all other pages, because they may still show
 * data of the user. With `isDeleted`, the account no longer exists: then refusals of the platform are ignored.
 */
export async function signOut(isDeleted = false) {
  // Stops push messages to this phone. This request comes first, because the platform refuses it once the login has ended.
  await Promise.race([unbind(undefined, inBackground).catch(ignoreFailure), sleep(2000)])
  await logout(undefined, inBackground).catch(failure => {
    reportFault(failure)
    if (!isDeleted && failure.code !== 401) throw failure
  })
  clearStorage()
  signOutLocally()
  openHome(0, 'alone')
}
