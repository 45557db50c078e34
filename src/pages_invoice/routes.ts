import type { ContentPageQuery } from '@/components/study/contentRoutes'
import type { MaterialQuery } from '@/components/study/materialRoutes'
import { later, page } from '@/utils/page'
import type { InvoiceQuery } from './writeInvoicePage/useInvoiceOrders'

import type { ReaderQuery } from '@/components/DocumentReader/documentKinds'
import type { JobQuery } from './preview/useJob'
import type { PositionQuery } from './professional/publishWork/usePosition'
import type { SearchEntryQuery } from './searchPage/searchEntry'

type Id = string | number

export default {
  'aboutUsPage/aboutUsPage': page('关于我们'),
  'applicationDetailPage/applicationDetailPage': page<{ id?: Id; orderId?: Id }>('开票详情', { id: 601 }),
  'applicationDetailPage/invoiceOrder': page<{ orderList: string }>('相关订单', {
    orderList:
      '[{"orderId":9009,"orderNo":"YD20261205000009","productTitle":"合同审查与修改，执业律师一对一","payPrice":798,"toUserStoreName":"知衡法律服务","createTime":"2026-12-05 10:24:08"}]',
  }),
  'applyInstructions/applyInstructions': page('应用权限申请与使用情况说明'),
  'cardBag/recordInfo': page<{ consultCardId: Id }>('消费记录', { consultCardId: 3001 }),
  'cityPartner/cityPartner': page('城市合伙人权益'),
  'cityPromotion/cityPromotion': page('加盟城市合伙人'),
  /** `tabs_xz` 1: what one has looked at. */
  'collectCenter/collectCenter': page<{ tabs_xz?: Id }>('收藏中心'),
  'commentPage/commentPage': page<{ orderId: Id; productId: Id }>('评价', { orderId: 9005, productId: 508 }),
  'guaranteeBox/guaranteeBox': page('担保说明'),
  /** `time`: the promotion's period. */
  'dragonVIPage/dragonVIPage': page<{ time?: string }>('VIP购买'),
  'exitCity/exitCity': page('已加盟的城市'),
  'informationBaseDetails/informationBaseDetails': page<ReaderQuery>('文库详情', {
    type: 3,
    md5Label: 'text0',
    topicItem: '{"bizid":0,"textMd5":"text0","dataType":"WK","topUserType":1,"tyxTopicId":1}',
  }),
  'invoiceDetail/invoiceDetail': page<{ selectObj: string }>('发票详情', {
    selectObj:
      '{"orderId":9009,"productTitle":"合同审查与修改，执业律师一对一","productSkuImg":"/files/goods/contract-blue.png","skuTitle":"劳动合同,加急4小时","quantity":2}',
  }),
  'invoiceHistoryPage/invoiceHistoryPage': page('开票记录'),
  /** `orderId`: an order that is ticked from the start. */
  'invoiceListPage/invoiceListPage': page<{ orderId?: Id }>('开发票'),
  'invoiceSuccessPage/invoiceSuccessPage': page('申请开票'),
  'InviteUser/InviteUser': page('邀请用户注册会员'),
  /** `standing`: a member's, who only reads the rules. `isjoin` 1 hides the bar of the products for a while. */
  'joinPartner/joinPartner': page<{ standing?: Id; title?: string; isjoin?: Id }>('诚邀合伙人'),
  'learnConsultation/learnConsultation': page('了解付费咨询'),
  'marketSet/marketSet': page(),
  'marketingCenter/marketingCenter': page('营销中心'),
  'masterPartner/masterPartner': page('推广达人权益'),
  'modifiedCity/modifiedCity': page('所属城市'),
  'materialDetails/materialDetails': page<MaterialQuery>('', {
    esId: 3001,
    titleName: '写作素材',
    dataType: 'ZW',
    paramJson: '{"title":"一粒种子的力量"}',
  }),
  'moreFunction/moreFunction': later(),
  'moreMaterial/moreMaterial': page<{ title?: string }>('', { title: '乡村振兴' }),
  'moreWorks/moreWorks': page('同店共享'),
  /** `type`: a state, 0 to 5. `consult`: the cards of consultation minutes, with `userId` only those of one professional. `shareData`: a card that a friend shares. */
  'myOrderPage/myOrderPage': page<{
    type?: Id
    consult?: boolean | string
    userId?: Id
    shareData?: string
    inviteCode?: string
  }>('我的订单'),
  'myComment/myComment': page('收到的点评'),
  'myReview/myReview': page('我的点评'),
  /** `standingInfo`: JSON text, whose team it is. */
  'normalList/normalList': page<{ id?: Id; today?: boolean | string; standingInfo?: string }>('普通用户列表', {
    id: 1005,
    standingInfo: '{"nickName":"欧阳若曦","standingName":"城市合伙人","total":25}',
  }),
  'orderDetail/orderDetail': page<{ orderId?: Id; detailType?: Id }>('订单详情', { orderId: 9001 }),
  'myWallet/myWallet': page('我的钱包'),
  'partnerPromotion/partnerPromotion': page('晋升内部合伙人'),
  'poetryPage/poetryPage': later(),
  'preview/preview': page<JobQuery>('职位信息', { productId: 601 }),
  'preview/result': page<{ flag?: boolean }>(
    '订单支付',
    { flag: true },
    {},
    { oderInfo: { price: '500.00', name: '新媒体运营', orderId: 9001 } },
  ),
  'privacyPolicy/privacyPolicy': page('隐私政策简明版'),
  /** `tabIndex`: 1 the centre, 3 the user's positions with `index` for one of their tabs, 4 orders. */
  'professional/index/index': page<{ tabIndex?: Id; index?: Id; navIndex?: Id }>('工作推荐', {
    tabIndex: 3,
  }),
  /** `id`: a category of the first level. */
  'professional/typePage/index': page<{ id?: Id; title?: string }>('全部', { id: 11, title: '互联网' }),
  'professional/publishWork/publishWork': page<PositionQuery>('新增职位'),
  'promoteProduct/promoteProduct': page('推广产品'),
  /** `id`: the service to change. */
  'publishConsultation/publishConsultation': page<{ id?: Id }>('发布咨询'),
  'recommendSetting/recommendSetting': page('个性化推荐设置'),
  'quick_tools/quick_tools': page('文档工具'),
  /** A tool by its group and its place there. */
  'quick_tools/uploadPage': page<{ idxs: Id; idx: Id }>('', { idxs: 2, idx: 0 }),
  /** `text`: JSON text with the tool. */
  'quick_tools/photoPage': page<{ text: string }>('', {
    text: '{"name":"拍图转Word","icon":"i-lucide-scan-text text-brand","type":"IMAGE_TO_DOCX"}',
  }),
  /** `conversion`: of one tool only. */
  'quick_tools/details': page<{ conversion?: string }>('转换记录'),
  'refundRequest/refundRequest': page<{ orderObj: string }>('申请退款', {
    orderObj:
      '{"orderId":9002,"payPrice":1280,"orderDetails":[{"productTitle":"产品包装设计，含三稿提案","quantity":1}]}',
  }),
  'releasePage/middle': page(),
  'releasePage/opencapital': page(),
  'releasePage/openingastore': page<{ bom?: 1 | 2; isView?: boolean }>(),
  'releasePage/postingDetails': page<{ id?: 1 | 2; isView?: boolean }>('', { id: 2 }),
  'releasePage/releasePage': page<{ release?: string }>('', {
    release: '{"hasBusinessCard":false,"hasStore":false}',
  }),
  'searchPage/searchPage': page<SearchEntryQuery>('', { type: 11, current: 2 }),
  'searchResult/searchResult': page<{ keyWord: string; type?: Id }>('', { keyWord: '合同' }),
  'superPartner/superPartner': page('内部合伙人权益'),
  'textAndImgDetails/textAndImgDetails': page<ContentPageQuery>('', { id: 100, isHome: 'true', commonTopicId: 0 }),
  /** What the call site needs to know: who calls, how (1 by voice, 2 by video), whom, and the card that pays. */
  'trtc/index': page<{ userID?: Id; type?: Id; callUserID?: Id; cardNo?: string; cardId?: Id }>(
    '',
    { userID: 1002, type: 1, callUserID: 1004, cardNo: 'ZX3001', cardId: 3001 },
    { navigationStyle: 'default' },
  ),
  'userPortfolio/userPortfolio': page('下载中心'),
  'videoList/videoList': page<ContentPageQuery>('', { id: 106, type: 'image' }),
  'writeInvoicePage/writeInvoicePage': page<InvoiceQuery>('申请开票', {
    selectArr:
      '[{"orderId":9006,"productTitle":"年度汇算清缴与税务自查","payPrice":1200,"toUserStoreName":"知远财税","createTime":"2026-12-11 10:24:08"}]',
  }),
}
