import type { CardLabelEntry } from '@/api/card'
import type { ConsultServiceForm } from '@/api/consult'
import { shop } from '@/api/services'
import type { DisputeMechanism } from '@/api/shop/shop'
import type { Id } from '@/utils/text/id'

interface Opening {
  client: 'XCX_VX'
  storeName: string
  /** The package. */
  productSpecificationId: Id
}
export interface OpenStoreOrder extends Opening {
  categoryIds: Id[]
  /** Paid by bank transfer. */
  publicTransfer: boolean
  disputeType: DisputeMechanism
}
export interface FastOpenStoreOrder extends Opening {
  mobile: string
  /** Who invited the user; empty for nobody. */
  customInviteCode: string
  briefIntroduction: string
  professionInfo: CardLabelEntry[]
  /** Opens a consultation service with the shop. */
  consultancyAddDTO?: Omit<ConsultServiceForm, 'executorId' | 'businessStatus'>
}
export interface OpenStoreOrderResult {
  /** False: there is nothing to pay. */
  goPay: boolean
  orderId: Id
  storeId: Id
}

export const openStoreAddOrder = shop.post<OpenStoreOrder, OpenStoreOrderResult>('smstore/tsm-store/openStoreAddOrder')
export const fastOpenStoreAddOrder = shop.post<FastOpenStoreOrder, OpenStoreOrderResult>(
  'smstore/tsm-store/fastOpenStoreAddOrder',
)
/** Ends the application; the shop is never opened. */
export const storeCancelApply = shop.form<{ storeId: Id }>('smstore/tsm-store/storeCancelApply')
/** Proves a bank transfer with a picture. */
export const transferVoucher = shop.post<{ transferVoucherImg: string; transferVoucherRemark: string }>(
  'smstore/tsm-store/transferVoucher',
)
