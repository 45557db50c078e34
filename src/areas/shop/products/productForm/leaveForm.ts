import { goBack, pageUrl } from '@/utils/pages/page'

/** Back to where the form was opened; from the only page, to the seller's products. The form may still ask. */
export function leaveForm() {
  if (getCurrentPages().length > 1) goBack()
  else uni.reLaunch({ url: pageUrl('/pages_potential_stores/myPublish/myPublish') })
}
