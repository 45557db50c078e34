import { later } from '@/utils/page'

export default {
  'AIdetail/AIdetail': later(),
  'RecordAudienceComponentView/RecordAudienceComponentView': later(),
  'buyServeDetails/buyServeDetails': later(),
  'iOSCompment/iOSCompment': later(),
  'libraryHome/components/livePlayer/livePlayer': later(),
  'libraryHome/components/liveVodPlayer/liveVodPlayer': later(),
  'login/login': later(),
}
