import type { ViewerQuery } from '@/components/WebViewer/viewer'
import type { ReaderQuery } from '@/components/DocumentReader/documentKinds'
import { later, page } from '@/utils/page'

export default {
  'agreement/agreement': page<ViewerQuery>('', { url: '/office/agreement' }, { navigationStyle: 'default' }),
  'booksDetails/booksDetails': later(),
  'informationBaseDetails/informationBaseDetails': page<ReaderQuery>('文库详情', { type: 3, md5Label: 'text0' }),
  'textDetails/textDetails': page<ReaderQuery>('文库详情', { type: 5, textMd5: 'text6' }),
  'topicFalshDetail/topicFalshDetail': later(),
  'topicSucaiDetail/topicSucaiDetail': later(),
  'userWorks/userWorks': page<{ userObj?: string }>('TA的作品'),
  /** `type`: what is sold, always "VIP". */
  'vipPage/vipPage': page<{ type?: string }>('VIP购买'),
}
