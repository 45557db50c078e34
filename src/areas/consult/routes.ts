import { page } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

/** Each address, and the file that shows it. */
export default {
  'pages_first_one/ConsultationRecordsPage/ConsultationRecordsPage': page('callRecords.vue', '付费咨询记录'),
  /** `tabCurrent`: 0 the calls with that user, 1 the purchases. */
  'pages_first_one/consultationRecordDetails/consultationRecordDetails': page<{
    userId: string | number
    tabCurrent?: 0 | 1
  }>('recordsWithUser/recordsWithUser.vue', '咨询记录', { sample: { userId: 1004 } }),
  'pages_first_one/enquireSearchPage/enquireSearchPage': page<{ searchVal?: string; cardRelatesId?: string | number }>(
    'professionals/searchProfessionals.vue',
    '',
    {
      sample: {
        cardRelatesId: 51,
      },
    },
  ),
  'pages_first_one/moreInquiriesPage/moreInquiriesPage': page('professionals/consultCategories.vue', '更多咨询'),
  /** `tabs`: 0 the service, 1 its customers, 2 the cards, 3 what the user has used, with `towTabs` 1 his calls. `sharePoup` opens the ways to share the service. */
  'pages_first_one/myConsultationPage/myConsultationPage': page<{
    tabs?: 0 | 1 | 2 | 3
    towTabs?: 0 | 1
    sharePoup?: boolean
  }>('myConsultations/myConsultations.vue', '我的咨询', { login: true, sample: { tabs: 3 } }),
  'pages_first_one/newConsultationCardPackage/newConsultationCardPackage': page(
    'consultCards/consultCards.vue',
    '咨询卡包',
    { login: true },
  ),
  'pages_first_one/paidConsultationPage/paidConsultationPage': page('professionals/professionals.vue', '付费咨询'),
  /** `tabs`: 0 the platform's card, 1 the one for this professional. */
  'pages_first_one/purchaseFromPage/purchaseFromPage': page<{ userId: string | number; tabs?: 0 | 1 }>(
    'buyConsultation/buyConsultation.vue',
    '购买咨询',
    { sample: { userId: 1004 } },
  ),
  'pages_first_one/seekAdviceFromRefund/seekAdviceFromRefund': page('refundCustomers/refundCustomers.vue', '退款', {
    login: true,
  }),
  /** `scene`: key and card of a poster's code. */
  'pages_first_one/seekAdviceFromSharePage/seekAdviceFromSharePage': page<{
    key?: string
    cardId?: string | number
    scene?: string
    shareFrom?: string
  }>('sharedCard/sharedCard.vue', '分享', { sample: { cardId: 3001 } }),
  /** `typeDateil`: "pt" the platform card, "zs" one for a professional. */
  'pages_first_one/seekAdviceFromUserRefund/seekAdviceFromUserRefund': page<{
    typeDateil?: 'pt' | 'zs'
    cardNo: string
    cardId: string | number
  }>('refundCard/refundCard.vue', '退款', { sample: { typeDateil: 'zs', cardNo: 'ZX3001', cardId: 3001 } }),
  'pages_invoice/cardBag/recordInfo': page<{ consultCardId: Id }>('cardUsage.vue', '消费记录', {
    sample: { consultCardId: 3001 },
  }),
  'pages_invoice/learnConsultation/learnConsultation': page('aboutConsultations.vue', '了解付费咨询'),
  /** `id`: the service to change. */
  'pages_invoice/publishConsultation/publishConsultation': page<{ id?: Id }>(
    'publishConsultation/publishConsultation.vue',
    '发布咨询',
    { login: '登录后即可发布咨询' },
  ),
}
