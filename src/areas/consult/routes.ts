import { page } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

/** The address of each page of this area, and the file that shows it. */
export default {
  'pages_first_one/ConsultationRecordsPage/ConsultationRecordsPage': page('callRecords.vue', '付费咨询记录'),
  /** `userId` is the id of the other person. `tabCurrent`: 0 shows the phone calls with this person, 1 the purchases. */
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
  /**
   * `tabs` is the tab to open: 0 the user's service, 1 its customers, 2 his consultation cards, 3 what he has paid for. For tab 3,
   * `towTabs` 1 shows his calls. `sharePoup` opens the menu for sharing the service.
   */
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
  /**
   * `tabs` selects the card that the page shows first: 0 for the card that pays for calls to any professional, 1 for the card that only
   * pays for calls to this professional.
   */
  'pages_first_one/purchaseFromPage/purchaseFromPage': page<{ userId: string | number; tabs?: 0 | 1 }>(
    'buyConsultation/buyConsultation.vue',
    '购买咨询',
    { sample: { userId: 1004 } },
  ),
  'pages_first_one/seekAdviceFromRefund/seekAdviceFromRefund': page('refundCustomers/refundCustomers.vue', '退款', {
    login: true,
  }),
  /** `scene` is the text in the QR code of a poster. It contains `key` and `cardId`. */
  'pages_first_one/seekAdviceFromSharePage/seekAdviceFromSharePage': page<{
    key?: string
    cardId?: string | number
    scene?: string
    shareFrom?: string
  }>('sharedCard/sharedCard.vue', '分享', { sample: { cardId: 3001 } }),
  /** `typeDateil`: "pt" for the platform card, "zs" for a card for one professional. */
  'pages_first_one/seekAdviceFromUserRefund/seekAdviceFromUserRefund': page<{
    typeDateil?: 'pt' | 'zs'
    cardNo: string
    cardId: string | number
  }>('refundCard/refundCard.vue', '退款', { sample: { typeDateil: 'zs', cardNo: 'ZX3001', cardId: 3001 } }),
  'pages_invoice/cardBag/recordInfo': page<{ consultCardId: Id }>('cardUsage.vue', '消费记录', {
    sample: { consultCardId: 3001 },
  }),
  'pages_invoice/learnConsultation/learnConsultation': page('aboutConsultations.vue', '了解付费咨询'),
  /** `id` is the service to edit. Without it the page creates a new one. */
  'pages_invoice/publishConsultation/publishConsultation': page<{ id?: Id }>(
    'publishConsultation/publishConsultation.vue',
    '发布咨询',
    { login: '登录后即可发布咨询' },
  ),
}
