import { later, page } from '@/utils/page'
import type { InvoiceQuery } from './writeInvoicePage/useInvoiceOrders'

type Id = string | number

export default {
  'aboutUsPage/aboutUsPage': later(),
  'applicationDetailPage/applicationDetailPage': page<{ id?: Id; orderId?: Id }>('开票详情', { id: 601 }),
  'applicationDetailPage/invoiceOrder': page<{ orderList: string }>('相关订单', {
    orderList:
      '[{"orderId":9009,"orderNo":"YD20261205000009","productTitle":"合同审查与修改，执业律师一对一","payPrice":798,"toUserStoreName":"知衡法律服务","createTime":"2026-12-05 10:24:08"}]',
  }),
  'applyInstructions/applyInstructions': later(),
  'cityPromotion/cityPromotion': later(),
  'guaranteeBox/guaranteeBox': later(),
  'informationBaseDetails/informationBaseDetails': later(),
  'invoiceDetail/invoiceDetail': page<{ selectObj: string }>('发票详情', {
    selectObj:
      '{"orderId":9009,"productTitle":"合同审查与修改，执业律师一对一","productSkuImg":"/files/goods/contract-blue.png","skuTitle":"劳动合同,加急4小时","quantity":2}',
  }),
  'invoiceHistoryPage/invoiceHistoryPage': page('开票记录'),
  /** `orderId`: an order that is ticked from the start. */
  'invoiceListPage/invoiceListPage': page<{ orderId?: Id }>('开发票'),
  'invoiceSuccessPage/invoiceSuccessPage': page('申请开票'),
  'marketingCenter/marketingCenter': later(),
  'materialDetails/materialDetails': later(),
  'moreFunction/moreFunction': later(),
  'moreMaterial/moreMaterial': later(),
  'myOrderPage/myOrderPage': later(),
  'myWallet/myWallet': page('我的钱包'),
  'orderDetail/orderDetail': later(),
  'poetryPage/poetryPage': later(),
  'preview/preview': later(),
  'privacyPolicy/privacyPolicy': later(),
  'professional/index/index': later(),
  'professional/typePage/index': later(),
  'recommendSetting/recommendSetting': later(),
  'releasePage/middle': later(),
  'releasePage/opencapital': page(),
  'releasePage/openingastore': page<{ bom?: 1 | 2; isView?: boolean }>(),
  'releasePage/postingDetails': page<{ id?: 1 | 2; isView?: boolean }>('', { id: 2 }),
  'releasePage/releasePage': page<{ release?: string }>('', {
    release: '{"hasBusinessCard":false,"hasStore":false}',
  }),
  'searchPage/searchPage': later(),
  'textAndImgDetails/textAndImgDetails': later(),
  'videoList/videoList': later(),
  'writeInvoicePage/writeInvoicePage': page<InvoiceQuery>('申请开票', {
    selectArr:
      '[{"orderId":9006,"productTitle":"年度汇算清缴与税务自查","payPrice":1200,"toUserStoreName":"知远财税","createTime":"2026-12-11 10:24:08"}]',
  }),
}
