import type { WebAppQuery } from '@/components/WebApp/webApp'
import { later, page } from '@/utils/page'

export default {
  'centerMessage/centerMessage': later(),
  'centerMessage/interactionMessage': later(),
  'centerMessage/msgdialogue': later(),
  'commonDownLoadPage/commonDownLoadPage': later(),
  'evaluate/evaluate': later(),
  'informationAi/dialogue': later(),
  'informationAi/informationAi': page<{ index?: string | number }>(),
  'webView/webView': page<WebAppQuery>('', { webUrl: '/office/toolHome' }, { navigationStyle: 'default' }),
}
