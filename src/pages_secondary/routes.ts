import type { ViewerQuery } from '@/components/WebViewer/viewer'
import { later, page } from '@/utils/page'

export default {
  'agreement/agreement': page<ViewerQuery>('', { url: '/office/agreement' }, { navigationStyle: 'default' }),
  'booksDetails/booksDetails': later(),
  'topicFalshDetail/topicFalshDetail': later(),
  'topicSucaiDetail/topicSucaiDetail': later(),
  'userWorks/userWorks': later(),
}
