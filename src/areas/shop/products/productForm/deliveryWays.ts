import { Freight, type DeliveryWays } from './listing'

export const postagePayerOptions = [
  { id: Freight.charged, value: '自己填' },
  { id: Freight.free, value: '包邮' },
]
export const deliveryWaysExceptPost = [
  { id: '1', value: '电子邮箱' },
  { id: '3', value: '线下联系' },
  { id: '4', value: '电话沟通' },
]

/** Returns the chosen ways of delivery as a short text. */
export function describeDeliveryWays({ checkedId, freight, way }: DeliveryWays) {
  const chargedText = freight === '' ? '运费待填写' : `运费${freight}元`
  const post = { [Freight.charged]: chargedText, [Freight.free]: '包邮', '': '' }[checkedId]
  return [post, deliveryWaysExceptPost.find(({ id }) => id === way)?.value].filter(Boolean).join('、')
}
/** Whether no way of delivery is chosen yet, or the price of delivery by post is missing. */
export const isDeliveryMissing = (ways: DeliveryWays) =>
  !describeDeliveryWays(ways) || (ways.checkedId === 1 && ways.freight === '')
