import type { CardLabelEntry } from '@/api/card'
import type { ConsultServiceForm } from '@/api/consult'
import { shop, whilePaying } from '@/api/services'
import type { DisputeMechanism } from '@/api/shop/shop'
import type { Id } from '@/utils/text/id'

interface Opening {
  client: 'XCX_VX'
  storeName: string
  /** The id of the package that the user has chosen. */
  productSpecificationId: Id
}
export interface OpenStoreOrder extends Opening {
  categoryIds: Id[]
  /** Whether the user pays for the shop by bank transfer. */
  publicTransfer: boolean
  disputeType: DisputeMechanism
}
export interface FastOpenStoreOrder extends Opening {
  mobile: string
  /** The code of the last invitation that the user has opened; empty when there is none or it has expired. */
  customInviteCode: string
  briefIntroduction: string
  professionInfo: CardLabelEntry[]
  /** The consultation service that is opened together with the shop. */
  consultancyAddDTO?: Omit<ConsultServiceForm, 'executorId' | 'businessStatus'>
}
export interface OpenStoreOrderResult {
  /** Whether the user has to pay for opening the shop. */
  goPay: boolean
  orderId: Id
  storeId: Id
}

export const openStoreAddOrder = shop.post<OpenStoreOrder, OpenStoreOrderResult>(
  'smstore/tsm-store/openStoreAddOrder',
  { changes: ['shop', 'purchases'], ...whilePaying },
)
export const fastOpenStoreAddOrder = shop.post<FastOpenStoreOrder, OpenStoreOrderResult>(
  'smstore/tsm-store/fastOpenStoreAddOrder',
  { changes: ['shop', 'purchases', 'cards'], ...whilePaying },
)
/** Withdraws the application for opening a shop. */
export const storeCancelApply = shop.form<{ storeId: Id }>('smstore/tsm-store/storeCancelApply', {
  changes: ['purchases', 'shop'],
})
/** Uploads a picture that proves a bank transfer. */
export const transferVoucher = shop.post<{ transferVoucherImg: string; transferVoucherRemark: string }>(
  'smstore/tsm-store/transferVoucher',
  { changes: 'shop' },
)
