import { queryCardAndStore } from '@/api/basics'
import { useStore } from '@/store'
import { accepted } from '@/utils/calls/request'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { openPage, pageUrl, whileHere } from '@/utils/pages/page'

/**
 * Opens the page on which the user publishes a work or a service. Anybody can publish a work at once, but a service needs a business card
 * and a shop first.
 */
export async function openPublishPage(works: boolean) {
  if (!useStore().isLogin) return showLoginModalSync()
  if (works) return openPage(pageUrl('/pages_first_one/publishingWorks/publishingWorks'))
  const data = await whileHere(accepted(queryCardAndStore()))
  await openPage(
    data?.hasBusinessCard && data.hasStore
      ? pageUrl('/pages_invoice/releasePage/middle')
      : pageUrl('/pages_invoice/releasePage/releasePage', { release: JSON.stringify(data ?? {}) }),
  )
}
