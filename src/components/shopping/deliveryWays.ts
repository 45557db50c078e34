import { isEmail, isMobile } from '@/utils/text/text'

/** The ways a shop delivers, by their codes, and what the buyer gives for each. */
export const deliveryWays = {
  1: {
    field: 'email',
    label: '电子邮箱',
    placeholder: '请输入收货的电子邮箱',
    limit: 100,
    none: '请填写您的电子邮箱',
    wrong: '请填写正确的电子邮箱',
    right: isEmail,
  },
  2: {
    field: 'myAddressId',
    label: '收货地址',
    placeholder: '请选择收货地址',
    limit: 400,
    none: '请选择您的收货地址',
    wrong: '',
    right: () => true,
  },
  3: {
    field: 'buyerDeliveryMethodContact',
    label: '联系方式',
    placeholder: '电话,邮箱,微信等社交号或收货地址,可多个',
    limit: 100,
    none: '请填写您的联系方式',
    wrong: '',
    right: () => true,
  },
  4: {
    field: 'phone',
    label: '联系电话',
    placeholder: '请输入您的联系电话',
    limit: 11,
    none: '请填写您的联系电话',
    wrong: '请填写正确的联系电话',
    right: isMobile,
  },
} as const
export type DeliveryWay = keyof typeof deliveryWays

/** The codes of a product's `deliveryMethod`, in its order; "0" and unknown codes need no contact. */
export const waysOf = (codes?: string) =>
  (codes ?? '')
    .split(',')
    .map(Number)
    .filter((code): code is DeliveryWay => code in deliveryWays)

/** What an order's contact is asked for with; an offline contact goes by the name that the order gives it. */
export const contactHint = (way: DeliveryWay, name?: string) =>
  `请输入${(way === 3 && name) || deliveryWays[way].label}`

/** What is wrong with the buyer's contact for a way, in words; empty when it will do. `name`: the way's name on an order that is there already. */
export function contactProblem(way: DeliveryWay, value?: string | number, name?: string) {
  const { none, wrong, right } = deliveryWays[way]
  const text = String(value ?? '').trim()
  if (!text) return name === undefined ? none : contactHint(way, name)
  return right(text) ? '' : wrong
}
