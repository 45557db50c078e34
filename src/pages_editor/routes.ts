import type { WebAppQuery } from '@/components/WebApp/webApp'
import { page } from '@/utils/page'

export default {
  'webView/webView': page<WebAppQuery>('', { webUrl: '/office/toolHome' }, { navigationStyle: 'default' }),
}
