import { page } from '@/utils/page'

export default {
  'index/index': page<{ orderId?: string | number; trackingNumber?: string }>('物流详情', {
    orderId: 9004,
    trackingNumber: 'SF1399048277115',
  }),
}
