import { updateMyAddress as updateSender } from '@/api/account/address'
import { updateMyAddress as updateReceiver } from '@/api/shopping/shopping'
import { pickedReceiverAddress, pickedSenderAddress } from '@/store/handovers'
import { pageUrl } from '@/utils/pages/page'

export type AddressKind = 'receiver' | 'sender'

/**
 * The user has two address books with the same pages; this record lists their differences. `picked` passes the address that the user taps
 * to the page that has opened the list.
 */
export const ADDRESS_KINDS = {
  receiver: {
    name: '收货地址',
    person: '收件人',
    picked: pickedReceiverAddress,
    update: updateReceiver,
    list: pageUrl('/pages_potential_stores/deliveryAddress/deliveryAddress'),
    form: (addressId?: string | number) =>
      pageUrl('/pages_potential_stores/addShippingAddress/addShippingAddress', { addressId }),
  },
  sender: {
    name: '发货地址',
    person: '发件人',
    picked: pickedSenderAddress,
    update: updateSender,
    list: pageUrl('/pages_first_one/shippingAddress/shippingAddress'),
    form: (addressId?: string | number) =>
      pageUrl('/pages_first_one/shippingAddress/addShippingAddress', { addressId }),
  },
} as const
