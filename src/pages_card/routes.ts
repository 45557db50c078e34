import { later } from '@/utils/page'

export default {
  'creditScore/creditScore': later(),
  'myCard/cardDetail/index': later(),
  'posterSetting/posterSetting': later(),
  'shareSetting/shareSetting': later(),
}
