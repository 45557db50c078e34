import { later, page } from '@/utils/page'

export default {
  'commentCenter/commentCenter': page<{ orderId: string | number }>('评价', { orderId: 9005 }),
  'dataCenter/dataCenter': page<{ isStore?: boolean; index?: number }>('数据中心', { index: 3 }),
  'fastOpenShop/fastOpenShop': later(),
  'openShop/shopStatus': later(),
  'shopDataDetails/shopDataDetails': page<{ id: string | number }>('商品数据详情', { id: 501 }),
  'storeCenter/storeCenter': later(),
}
