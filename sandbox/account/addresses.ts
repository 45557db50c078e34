import * as calls from '@/api/account/address'
import { myDefaultAddress, updateMyAddress as updateReceivingAddress } from '@/api/shopping/shopping'
import { sameId } from '@/utils/text/id'
import { answer, answerPage } from '../answers'
import { createSandboxData } from '../sandboxData'

const fullAddress = (part: Partial<calls.NewShipAddress>) =>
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
    detailedAddress: fullAddress(regions),
    addressProvinceId: '330000',
    addressCityId: '330100',
    addressCountyId: '330106',
    addressStreetId: '330106001',
  }
}

/** The postal addresses of each user, for parcels that he receives or sends. */
export const addressBooks = createSandboxData<{ of: Record<string, calls.ShipAddress[]> }>(() => ({
  of: {
    1002: [
      address(1, '沈青禾', '13800000002', '杭州市 西湖区 北山街道', '曙光路122号3幢501', 1),
      address(2, '沈先生', '13900000002', '杭州市 上城区 清波街道', '南山路218号'),
    ],
    1003: [address(3, '周慕云', '13800000003', '杭州市 滨江区 长河街道', '江南大道588号12楼', 1)],
  },
}))
const addressesOf = (userId: unknown) => (addressBooks.of[String(userId)] ??= [])

function save(userId: unknown, { id, ...form }: calls.NewShipAddress & { id?: unknown }) {
  const addresses = addressesOf(userId)
  const isDefault = Number(form.isDefault) ? 1 : 0
  if (isDefault) for (const entry of addresses) entry.isDefault = 0
  const record = { ...form, isDefault, detailedAddress: fullAddress(form) } as const
  const existing = addresses.find(entry => sameId(entry.id, id))
  if (existing) Object.assign(existing, record)
  else addresses.push({ ...record, id: Date.now() })
}

answerPage(calls.myAddressPageList, (_, { user }) => addressesOf(user.userId))
answerPage(calls.myAddressInfoPageList, (_, { user }) => addressesOf(user.userId))
answer(
  calls.myAddressInfo,
  ({ id }, { user }) => addressesOf(user.userId).find(entry => sameId(entry.id, id)) ?? (null as never),
)
for (const endpoint of [calls.addMyAddress, calls.updateMyAddress, updateReceivingAddress])
  answer(endpoint as typeof calls.addMyAddress, (form, { user }) => save(user.userId, form))
answer(calls.deleteMyAddress, ({ id }, { user }) => {
  addressBooks.of[String(user.userId)] = addressesOf(user.userId).filter(entry => !sameId(entry.id, id))
})
const defaultAddress = (userId: unknown) =>
  addressesOf(userId).find(({ isDefault }) => isDefault) ?? ({ detailedAddress: '' } as calls.ShipAddress)
answer(myDefaultAddress, (_, { user }) => defaultAddress(user.userId))
answer(calls.myDefaultShipAddress, (_, { user }) => defaultAddress(user.userId))
