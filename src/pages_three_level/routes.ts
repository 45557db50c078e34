import { later } from '@/utils/page'

export default {
  'RecordAudienceComponentView/RecordAudienceComponentView': later(),
  'iOSCompment/iOSCompment': later(),
  'libraryHome/components/livePlayer/livePlayer': later(),
  'libraryHome/components/liveVodPlayer/liveVodPlayer': later(),
  'login/login': later(),
}
