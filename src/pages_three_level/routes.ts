import { later, page } from '@/utils/page'

/** A shared card: `data` is the card as JSON text. */
export interface SharedCardQuery {
  isShare?: string | number | boolean
  data?: string
  userType?: string | number
  scene?: string
}

export default {
  'AIdetail/AIdetail': later(),
  'RecordAudienceComponentView/RecordAudienceComponentView': later(),
  'businessCardPage/businessCardPage': page<SharedCardQuery>('个人名片', { isShare: 1, data: '{"id":0}' }),
  'ElectronicBusinessCard/ElectronicBusinessCard': page(
    '电子名片',
    {},
    {},
    {
      identifyBusinessCardInfo: {
        name: '顾明远',
        position: '总经理',
        workUnit: '杭州明远科技有限公司',
        mobile: '13900000088',
      },
    },
  ),
  'buyServeDetails/buyServeDetails': later(),
  'electronCard/electronCard': page<SharedCardQuery>('个人名片', { isShare: 1, data: '{"id":0}' }),
  'iOSCompment/iOSCompment': later(),
  'libraryHome/components/livePlayer/livePlayer': later(),
  'libraryHome/components/liveVodPlayer/liveVodPlayer': later(),
  'login/login': later(),
  'newWriterPage/newWriterPage': later(),
}
