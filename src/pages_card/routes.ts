import { later } from '@/utils/page'

export default {
  'creditScore/creditScore': later(),
  'labelSetting/labelSetting': later(),
  'myCard/cardDetail/index': later(),
  'myCard/editCard/index': later(),
  'posterSetting/posterSetting': later(),
  'shareSetting/shareSetting': later(),
}
