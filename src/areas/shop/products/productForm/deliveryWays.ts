import { Freight, type DeliveryWays } from './listing'

export const postWays = [
  { id: Freight.charged, value: '自己填' },
  { id: Freight.free, value: '包邮' },
]
export const otherWays = [
  { id: '1', value: '电子邮箱' },
  { id: '3', value: '线下联系' },
  { id: '4', value: '电话沟通' },
]

/** The chosen ways in a few words. */
export function waysText({ checkedId, freight, way }: DeliveryWays) {
  const own = freight === '' ? '运费待填写' : `运费${freight}元`
  const post = { [Freight.charged]: own, [Freight.free]: '包邮', '': '' }[checkedId]
  return [post, otherWays.find(({ id }) => id === way)?.value].filter(Boolean).join('、')
}
/** Nothing is chosen, or the postage is still to be named. */
export const lacksWay = (ways: DeliveryWays) => !waysText(ways) || (ways.checkedId === 1 && ways.freight === '')
