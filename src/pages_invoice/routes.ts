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
  'cardBag/recordInfo': page<{ consultCardId: Id }>('消费记录', { consultCardId: 3001 }),
  'cityPromotion/cityPromotion': later(),
  'commentPage/commentPage': page<{ orderId: Id; productId: Id }>('评价', { orderId: 9005, productId: 508 }),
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
  'learnConsultation/learnConsultation': later(),
  'marketingCenter/marketingCenter': later(),
  'materialDetails/materialDetails': later(),
  'moreFunction/moreFunction': later(),
  'moreMaterial/moreMaterial': later(),
  /** `type`: a state, 0 to 5. `consult`: the cards of consultation minutes, with `userId` only those of one professional. `shareData`: a card that a friend shares. */
  'myOrderPage/myOrderPage': page<{
    type?: Id
    consult?: boolean | string
    userId?: Id
    shareData?: string
    inviteCode?: string
  }>('我的订单'),
  'orderDetail/orderDetail': page<{ orderId?: Id; detailType?: Id }>('订单详情', { orderId: 9001 }),
  'myWallet/myWallet': page('我的钱包'),
  'poetryPage/poetryPage': later(),
  'preview/preview': later(),
  'privacyPolicy/privacyPolicy': later(),
  /** `tabIndex`: 1 the centre, 3 the user's positions with `index` for one of their tabs, 4 orders. */
  'professional/index/index': page<{ tabIndex?: Id; index?: Id }>('工作推荐', { tabIndex: 4 }),
  'professional/typePage/index': later(),
  'publishConsultation/publishConsultation': later(),
  'recommendSetting/recommendSetting': later(),
  'refundRequest/refundRequest': page<{ orderObj: string }>('申请退款', {
    orderObj:
      '{"orderId":9002,"payPrice":1280,"orderDetails":[{"productTitle":"产品包装设计，含三稿提案","quantity":1}]}',
  }),
  'releasePage/middle': later(),
  'releasePage/opencapital': page(),
  'releasePage/openingastore': page<{ bom?: 1 | 2; isView?: boolean }>(),
  'releasePage/postingDetails': page<{ id?: 1 | 2; isView?: boolean }>('', { id: 2 }),
  'releasePage/releasePage': page<{ release?: string }>('', {
    release: '{"hasBusinessCard":false,"hasStore":false}',
  }),
  'searchPage/searchPage': later(),
  'textAndImgDetails/textAndImgDetails': later(),
  /** What the call site needs to know: who calls, how (1 by voice, 2 by video), whom, and the card that pays. */
  'trtc/index': page<{ userID?: Id; type?: Id; callUserID?: Id; cardNo?: string; cardId?: Id }>(
    '',
    { userID: 1002, type: 1, callUserID: 1004, cardNo: 'ZX3001', cardId: 3001 },
    { navigationStyle: 'default' },
  ),
  'videoList/videoList': later(),
  'writeInvoicePage/writeInvoicePage': page<InvoiceQuery>('申请开票', {
    selectArr:
      '[{"orderId":9006,"productTitle":"年度汇算清缴与税务自查","payPrice":1200,"toUserStoreName":"知远财税","createTime":"2026-12-11 10:24:08"}]',
  }),
}
