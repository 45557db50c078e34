import type { WebAppQuery } from '@/components/WebApp/webApp'
import { later, page } from '@/utils/page'
import type { ChatQuery } from './centerMessage/useChat'
import type { RecordQuery } from './recordPage/liveSocket'
import { sampleTask } from './transferRoom/sample'

type Id = string | number

export default {
  'RecordingSetting/RecordingSetting': page<{ type: Id }>('', { type: 2 }),
  'audioRecord/audioRecord': page(),
  'centerMessage/centerMessage': page('信息'),
  'centerMessage/interactionMessage': page<{ typeId: Id; numtype?: Id; labelId?: Id }>('信息', {
    typeId: 11,
    labelId: 'system',
  }),
  'centerMessage/msgdialogue': page<ChatQuery>(
    '',
    { listId: 41, fromUserType: 2 },
    {},
    { vals: { id: 41, userId: 1003, nickName: '知衡法律服务', fromUserType: 1, storeId: 301 } },
  ),
  'collectionPage/collectionPage': page<{ oid?: Id }>('', { oid: 9102 }),
  'commonDownLoadPage/commonDownLoadPage': later(),
  'evaluate/evaluate': later(),
  'informationAi/dialogue': later(),
  'informationAi/informationAi': page<{ index?: string | number }>(),
  'recordHistory/recordHistory': page<{ type: Id }>('', { type: 2 }),
  'recordPage/recordPage': page<RecordQuery>('会议记录', { key: 'cn', translateValue: 'en', price: '', type: 1 }),
  'transferRoom/transferRoom': page('', {}, {}, { currentRecord: sampleTask }),
  'webView/webView': page<WebAppQuery>('', { webUrl: '/office/toolHome' }, { navigationStyle: 'default' }),
}
