import type { Endpoint, Flags } from '@/api/endpoint'
import type { RegionDistrict } from '@/api/home/home'
import { assumed, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'

export interface Position {
  longitude: number | string
  latitude: number | string
}
/** The regions of a position, from the province down. */
export interface LocatedRegions {
  districts: RegionDistrict[]
}

/** An address to receive goods at or to send them from; the ids of the regions are their codes. */
export interface ShipAddress extends Partial<Position> {
  id: string | number
  userName: string
  mobile: string
  addressProvince: string
  addressProvinceId: string | number
  addressCity: string
  addressCityId: string | number
  addressCounty: string
  addressCountyId: string | number
  addressStreet: string
  addressStreetId: string | number
  addressDetail: string
  /** The whole address as one text, made by the backend. */
  detailedAddress: string
  isDefault: 0 | 1
}
export interface NewShipAddress extends Omit<ShipAddress, 'id' | 'detailedAddress'> {
  /** The form's region line. */
  locationAddress: string
}
export interface AddressId {
  id: string | number
}

/** The query carries the longitude first, under the name of the latitude; the body repeats the position. */
export function regionsAt(path: string): Endpoint<Position, LocatedRegions> {
  const send = shop.form<Position & Record<'first' | 'second', number | string>, LocatedRegions>(
    `${path}?latitude={first},{second}`,
  )
  return Object.assign(
    (place: Position, flags?: Flags) => send({ ...place, first: place.longitude, second: place.latitude }, flags),
    { method: send.method, path: `/yxvbapi/${path}` },
  )
}
/** Down to the district, with the address as one text. `latitude` is the longitude, a comma and the latitude. */
export const autoAddress = shop.postBoth<{ latitude: string }, LocatedRegions & { address: string }>(
  'marketingCenter/autoAddress',
)
/** Down to the street. */
export const autoAddressCode = regionsAt('smaddress/tsm-address/autoStreetAddressCode')

export const myAddressPageList = shop.post<PageQuery, PageResult<ShipAddress>>('smapp/myShipAddress/myAddressPageList')
export const myAddressInfoPageList = shop.post<PageQuery, PageResult<ShipAddress>>(
  '/smapp/myShipAddress/myAddressInfoPageList',
)
export const myAddressInfo = shop.form<AddressId, ShipAddress>('smapp/myShipAddress/myAddressInfo')

// a refusal of these has its reason in `data`
export const addMyAddress = shop.post<NewShipAddress, string | null>('/smapp/myShipAddress/addMyAddress')
export const updateMyAddress = shop.post<NewShipAddress & AddressId, string | null>(
  '/smapp/myShipAddress/updateMyAddress',
)
export const deleteMyAddress = shop.form<AddressId, string | null>('smapp/myShipAddress/deleteMyAddress')
/** Where the shop sends from. */
export const myDefaultShipAddress = assumed.shop.post<void, Pick<ShipAddress, 'id' | 'detailedAddress'>>(
  'smapp/myShipAddress/myDefaultShipAddress',
)
