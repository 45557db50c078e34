import { later } from '@/utils/page'

export default {
  'fastOpenShop/fastOpenShop': later(),
  'openShop/shopStatus': later(),
  'storeCenter/storeCenter': later(),
}
