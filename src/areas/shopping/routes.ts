import { page } from '@/utils/pages/page'
import { redPacketPageSampleData, purchaseResultPageSampleData, checkoutPageSampleData } from './samples'
import type { ProductQuery } from '@/services/shops/useProduct'

/** The address of each page, with the file that shows it. */
export default {
  'pages_invoice/guaranteeBox/guaranteeBox': page('guarantee.vue', '担保说明'),
  'pages_potential_stores/preview/components/selectRedPacket': page<{ redPacketId?: string | number }>(
    'redPacketChoice.vue',
    '选择红包',
    { stored: redPacketPageSampleData },
  ),
  'pages_potential_stores/preview/preview': page<ProductQuery>('product/product.vue', '商品详情', {
    sample: { buyId: 501, type: 21 },
  }),
  'pages_potential_stores/preview/result': page<{ flag?: boolean }>('purchaseResult.vue', '订单支付', {
    sample: { flag: true },
    stored: purchaseResultPageSampleData,
  }),
  'pages_potential_stores/preview/verify': page('checkout/checkout.vue', '确认订单', {
    stored: checkoutPageSampleData,
  }),
  'pages_shop/preview/preview': page<{ buyId?: string | number; type?: number }>('productRedirect.vue', '商品详情'),
}
