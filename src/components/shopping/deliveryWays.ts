import { isEmail, isMobileNumber } from '@/utils/text/text'

/** The codes of the ways in which a shop delivers. */
export const DeliveryWay = { email: 1, address: 2, contact: 3, phone: 4 } as const
/** The contact that the buyer enters for each way of delivery. `none` and `wrong` are the messages if it is missing or invalid. */
export const deliveryWays = {
  [DeliveryWay.email]: {
    field: 'email',
    label: '电子邮箱',
    placeholder: '请输入收货的电子邮箱',
    limit: 100,
    none: '请填写您的电子邮箱',
    wrong: '请填写正确的电子邮箱',
    right: isEmail,
  },
  [DeliveryWay.address]: {
    field: 'myAddressId',
    label: '收货地址',
    placeholder: '请选择收货地址',
    limit: 400,
    none: '请选择您的收货地址',
    wrong: '',
    right: () => true,
  },
  [DeliveryWay.contact]: {
    field: 'buyerDeliveryMethodContact',
    label: '联系方式',
    placeholder: '电话,邮箱,微信等社交号或收货地址,可多个',
    limit: 100,
    none: '请填写您的联系方式',
    wrong: '',
    right: () => true,
  },
  [DeliveryWay.phone]: {
    field: 'phone',
    label: '联系电话',
    placeholder: '请输入您的联系电话',
    limit: 11,
    none: '请填写您的联系电话',
    wrong: '请填写正确的联系电话',
    right: isMobileNumber,
  },
} as const
export type DeliveryWay = keyof typeof deliveryWays

/**
 * Reads the ways of delivery from a product's `deliveryMethod`, in the same order. "0" and unknown codes are left out, because they need no
 * contact.
 */
export const parseDeliveryWays = (codes?: string) =>
  (codes ?? '')
    .split(',')
    .map(Number)
    .filter((code): code is DeliveryWay => code in deliveryWays)

/**
 * Returns the placeholder of the field for the buyer's contact. For an existing purchase, `name` is its `deliveryMethodText`, the
 * platform's name for the way of delivery. The placeholder only contains this name if the way is `DeliveryWay.contact`.
 */
export const getContactPlaceholder = (way: DeliveryWay, name?: string) =>
  `请输入${(way === DeliveryWay.contact && name) || deliveryWays[way].label}`

/**
 * Returns the message that tells the buyer what is wrong with his contact for a delivery; an empty text if the contact is valid. For an
 * existing purchase, `name` is its `deliveryMethodText`, the platform's name for the way of delivery.
 */
export function findContactProblem(way: DeliveryWay, value?: string | number, name?: string) {
  const { none, wrong, right } = deliveryWays[way]
  const text = String(value ?? '').trim()
  if (!text) return name === undefined ? none : getContactPlaceholder(way, name)
  return right(text) ? '' : wrong
}
