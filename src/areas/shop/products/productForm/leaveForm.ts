import { goBack, pageUrl } from '@/utils/pages/page'

/**
 * Goes back to the page that has opened the form. If there is none, the list of the seller's products opens. The user may still be asked
 * about unsaved changes.
 */
export function leaveForm() {
  if (getCurrentPages().length > 1) goBack()
  else uni.reLaunch({ url: pageUrl('/pages_potential_stores/myPublish/myPublish') })
}
