import { updateMyAddress as updateSender } from '@/api/account/address'
import { updateMyAddress as updateReceiver } from '@/api/shopping/shopping'
import { pickedReceiver, pickedSender } from '@/store/handovers'
import { pageUrl } from '@/utils/pages/page'

export type BookKind = 'receiver' | 'sender'

/** Both books have the same pages. `picked` hands the address that was tapped to the page below. */
export const KINDS = {
  receiver: {
    name: '收货地址',
    person: '收件人',
    picked: pickedReceiver,
    update: updateReceiver,
    list: pageUrl('/pages_potential_stores/deliveryAddress/deliveryAddress'),
    form: (addressId?: string | number) =>
      pageUrl('/pages_potential_stores/addShippingAddress/addShippingAddress', { addressId }),
  },
  sender: {
    name: '发货地址',
    person: '发件人',
    picked: pickedSender,
    update: updateSender,
    list: pageUrl('/pages_first_one/shippingAddress/shippingAddress'),
    form: (addressId?: string | number) =>
      pageUrl('/pages_first_one/shippingAddress/addShippingAddress', { addressId }),
  },
} as const
