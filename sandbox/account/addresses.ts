import * as calls from '@/api/account/address'
import { myDefaultAddress, updateMyAddress as updateReceivingAddress } from '@/api/shopping/shopping'
import { sameId } from '@/utils/text/id'
import { answer, answerPage } from '../answers'
import { world } from '../world'

const whole = (part: Partial<calls.NewShipAddress>) =>
  [part.addressProvince, part.addressCity, part.addressCounty, part.addressStreet, part.addressDetail].join('')

const address = (
  id: number,
  userName: string,
  mobile: string,
  place: string,
  addressDetail: string,
  isDefault: 0 | 1 = 0,
): calls.ShipAddress => {
  const [addressCity = '', addressCounty = '', addressStreet = ''] = place.split(' ')
  const regions = { addressProvince: '浙江省', addressCity, addressCounty, addressStreet, addressDetail }
  return {
    id,
    userName,
    mobile,
    isDefault,
    ...regions,
    detailedAddress: whole(regions),
    addressProvinceId: '330000',
    addressCityId: '330100',
    addressCountyId: '330106',
    addressStreetId: '330106001',
  }
}

/** One book for each user, to receive at and to send from. */
export const book = world<{ of: Record<string, calls.ShipAddress[]> }>(() => ({
  of: {
    1002: [
      address(1, '沈青禾', '13800000002', '杭州市 西湖区 北山街道', '曙光路122号3幢501', 1),
      address(2, '沈先生', '13900000002', '杭州市 上城区 清波街道', '南山路218号'),
    ],
    1003: [address(3, '周慕云', '13800000003', '杭州市 滨江区 长河街道', '江南大道588号12楼', 1)],
  },
}))
const of = (userId: unknown) => (book.of[String(userId)] ??= [])

function save(userId: unknown, { id, ...form }: calls.NewShipAddress & { id?: unknown }) {
  const mine = of(userId)
  const isDefault = Number(form.isDefault) ? 1 : 0
  if (isDefault) for (const entry of mine) entry.isDefault = 0
  const record = { ...form, isDefault, detailedAddress: whole(form) } as const
  const known = mine.find(entry => sameId(entry.id, id))
  if (known) Object.assign(known, record)
  else mine.push({ ...record, id: Date.now() })
}

answerPage(calls.myAddressPageList, (_, { user }) => of(user.userId))
answerPage(calls.myAddressInfoPageList, (_, { user }) => of(user.userId))
answer(
  calls.myAddressInfo,
  ({ id }, { user }) => of(user.userId).find(entry => sameId(entry.id, id)) ?? (null as never),
)
for (const endpoint of [calls.addMyAddress, calls.updateMyAddress, updateReceivingAddress])
  answer(endpoint as typeof calls.addMyAddress, (form, { user }) => save(user.userId, form))
answer(calls.deleteMyAddress, ({ id }, { user }) => {
  book.of[String(user.userId)] = of(user.userId).filter(entry => !sameId(entry.id, id))
})
const first = (userId: unknown) =>
  of(userId).find(({ isDefault }) => isDefault) ?? ({ detailedAddress: '' } as calls.ShipAddress)
answer(myDefaultAddress, (_, { user }) => first(user.userId))
answer(calls.myDefaultShipAddress, (_, { user }) => first(user.userId))
