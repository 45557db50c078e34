import { page } from '@/utils/page'
import type { LibraryColumn } from './application/column'
import type { PublishQuery } from './publishingWorks/workRecord'
import type { VideoListQuery } from './videoList/useSource'

export default {
  'AllHomeIndex/AllHomeIndex': page<{ index?: number; cardIndex?: number }>('', { index: 0 }),
  'application/appDetails': page<{ id?: string | number; title?: string }>('', { id: 1, title: '拍照解题' }),
  'application/application': page<{ isPage?: boolean; index?: number }>('', { isPage: true, index: 1 }),
  'application/applicationDetails': page<{ libraryVal: LibraryColumn; navIndex?: string | number }>('', {
    libraryVal: { labelId: 'ZLdangnfg00001', conName: '党内法规' },
  }),
  'application/templateDetails': page('分类'),
  'positioningCityPage/positioningCityPage': page('选择城市'),
  'userPage/userMyhome': page<{ userId?: string | number }>('', { userId: 1102 }),
  'lookForConnections/lookForConnections': page<{ tabs?: 0 | 1 }>('', { tabs: 0 }),
  'findServicesSecondaryPage/findServicesSecondaryPage': page<{ id?: string | number; sortShow?: true }>('找服务', {
    id: 11,
  }),
  'findConnectionsSecondaryPage/findConnectionsSecondaryPage': page<{ id?: string | number; sortShow?: true }>(
    '找人脉',
    { id: 21 },
  ),
  'login/login': page<{ isShare?: string; inviteCode?: string; isPassword?: boolean; phone?: string }>('登录'),
  'changePasswordPage/changePasswordPage': page('修改密码'),
  'forgotPasswordPage/forgotPasswordPage': page<{ phone?: string; changePassword?: boolean }>('找回密码'),
  'material/material': page<{ addSignature?: string }>('编辑资料'),
  'settingsPage/pareat': page(),
  'settingsPage/settingsPage': page('设置'),

  'ConsultationRecordsPage/ConsultationRecordsPage': page('付费咨询记录'),
  'certificationPage/certificationPage': page('认证管理'),
  /** `tabCurrent`: 0 the calls with that user, 1 the purchases. */
  'consultationRecordDetails/consultationRecordDetails': page<{ userId: string | number; tabCurrent?: 0 | 1 }>(
    '咨询记录',
    { userId: 1004 },
  ),
  'enquireSearchPage/enquireSearchPage': page<{ searchVal?: string; cardRelatesId?: string | number }>('', {
    cardRelatesId: 51,
  }),
  'enterpriseCertification/enterpriseCertification': page<{
    isView?: string
    isEdit?: string
    isPractice?: string
  }>('企业认证'),
  /** `tabs`: 0 the service, 1 its customers, 2 the cards, 3 what the user has used, with `towTabs` 1 his calls. `sharePoup` opens the ways to share the service. */
  'myConsultationPage/myConsultationPage': page<{ tabs?: 0 | 1 | 2 | 3; towTabs?: 0 | 1; sharePoup?: boolean }>(
    '我的咨询',
    { tabs: 3 },
  ),
  'newConsultationCardPackage/newConsultationCardPackage': page('咨询卡包'),
  'moreInquiriesPage/moreInquiriesPage': page('更多咨询'),
  'paidConsultationPage/paidConsultationPage': page('付费咨询'),
  'publishingWorks/publishingWorks': page<PublishQuery>(),
  'publishingWorks/worksView': page<Pick<PublishQuery, 'type' | 'data'> & { index?: number }>('', {
    type: 'image',
    data: '[{"src":"/files/works/1-0.jpg"},{"src":"/files/works/1-1.jpg"},{"src":"/files/works/1-2.jpg"}]',
    index: 1,
  }),
  /** `tabs`: 0 the platform's card, 1 the one for this professional. */
  'purchaseFromPage/purchaseFromPage': page<{ userId: string | number; tabs?: 0 | 1 }>('购买咨询', { userId: 1004 }),
  'realNameVerification/realNameVerification': page<{ isView?: string; isAddImg?: string }>('实名认证'),
  'seekAdviceFromRefund/seekAdviceFromRefund': page('退款'),
  /** `scene`: key and card of a poster's code. */
  'seekAdviceFromSharePage/seekAdviceFromSharePage': page<{
    key?: string
    cardId?: string | number
    scene?: string
    shareFrom?: string
  }>('分享', { cardId: 3001 }),
  /** `typeDateil`: "pt" the platform card, "zs" one for a professional. */
  'seekAdviceFromUserRefund/seekAdviceFromUserRefund': page<{
    typeDateil?: 'pt' | 'zs'
    cardNo: string
    cardId: string | number
  }>('退款', { typeDateil: 'zs', cardNo: 'ZX3001', cardId: 3001 }),
  'shippingAddress/addShippingAddress': page<{ addressId?: string | number }>('发货地址'),
  'shippingAddress/shippingAddress': page<{ getAddress?: string | boolean }>('我的发货地址'),
  /** One work with `isManageWorks`, an author's with `userId`, the user's own with `isUser`, else those of the discover tab. */
  'videoList/videoList': page<VideoListQuery>('', { id: 762, firstLevelTab: 1, secondLevelTab: 1 }),
}
