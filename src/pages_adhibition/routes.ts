import type { ViewerQuery } from '@/components/WebViewer/viewer'
import { later, page } from '@/utils/page'

export default {
  'agreement/agreement': page<ViewerQuery>('', { url: '/office/agreement' }, { navigationStyle: 'default' }),
  'cameraTakingChar/cameraTakingChar': later(),
  'essayModule/essayModule': later(),
  'photographicRecord/photographicRecord': later(),
  'vipPage/vipPage': later(),
}
