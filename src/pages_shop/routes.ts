import { later, page } from '@/utils/page'

export default {
  'commentCenter/commentCenter': page<{ orderId: string | number }>('评价', { orderId: 9005 }),
  'fastOpenShop/fastOpenShop': later(),
  'openShop/shopStatus': later(),
  'storeCenter/storeCenter': later(),
}
