import { queryCardAndStore } from '@/api/basics'
import { useStore } from '@/store'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { openPage, pageUrl, rememberCurrentPage } from '@/utils/pages/page'

/**
 * Opens the page on which the user publishes a work or a service. Anybody can publish a work at once, but a service needs a business card
 * and a shop first.
 */
export async function openPublishPage(works: boolean) {
  if (!useStore().isLogin) return showLoginModalSync()
  if (works) return openPage(pageUrl('/pages_first_one/publishingWorks/publishingWorks'))
  const isHere = rememberCurrentPage()
  const answer = await queryCardAndStore()
  if (answer.code !== 200) throw answer
  if (!isHere()) return
  const { data } = answer
  await openPage(
    data?.hasBusinessCard && data.hasStore
      ? pageUrl('/pages_invoice/releasePage/middle')
      : pageUrl('/pages_invoice/releasePage/releasePage', { release: JSON.stringify(data ?? {}) }),
  )
}
