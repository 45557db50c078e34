import { goBack, pageUrl } from '@/utils/pages/page'

/**
 * Leaves the publishing form: goes back to the page that has opened it, or opens the list of the seller's products if there is none. The
 * user may still be asked about unsaved changes.
 */
export function leavePublishingForm() {
  if (getCurrentPages().length > 1) goBack()
  else uni.reLaunch({ url: pageUrl('/pages_potential_stores/myPublish/myPublish') })
}
