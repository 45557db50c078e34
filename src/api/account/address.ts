import type { Endpoint, EndpointOptions } from '@/api/endpoint'
import type { RegionDistrict } from '@/api/home/home'
import { assumedPaths, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'

export interface Coordinates {
  longitude: number | string
  latitude: number | string
}
/** The regions that contain a position: the province, the city, the district and in some answers the street, in this order. */
export interface RegionsAtPosition {
  districts: RegionDistrict[]
}

/** An address of the user, for receiving or for sending goods. Fields such as `addressCityId` contain the official code of the region. */
export interface ShipAddress extends Partial<Coordinates> {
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
  /** The whole address as one text. The backend creates this text from the other fields. */
  detailedAddress: string
  isDefault: 0 | 1
}
export interface NewShipAddress extends Omit<ShipAddress, 'id' | 'detailedAddress'> {
  /** The names of the province, the city, the county and the street in one text, for the form. */
  locationAddress: string
}
export interface AddressId {
  id: string | number
}

/**
 * Creates a function that requests the regions of a position. The backend expects both coordinates in the query field `latitude`, the
 * longitude first, and the same coordinates again in the body.
 */
export function createRegionRequest(path: string): Endpoint<Coordinates, RegionsAtPosition> {
  const send = shop.form<Coordinates & Record<'first' | 'second', number | string>, RegionsAtPosition>(
    `${path}?latitude={first},{second}`,
  )
  return Object.assign(
    (place: Coordinates, flags?: EndpointOptions) =>
      send({ ...place, first: place.longitude, second: place.latitude }, flags),
    send,
    { path: `/yxvbapi/${path}` },
  )
}
/**
 * Returns the province, the city and the district of a position. `latitude` must contain both coordinates: the longitude, a comma, the
 * latitude.
 */
export const autoAddress = shop.postBoth<{ latitude: string }, RegionsAtPosition & { address: string }>(
  'marketingCenter/autoAddress',
)
/** Returns the province, the city, the district and the street of a position. */
export const autoAddressCode = createRegionRequest('smaddress/tsm-address/autoStreetAddressCode')

export const myAddressPageList = shop.post<PageQuery, PageResult<ShipAddress>>(
  'smapp/myShipAddress/myAddressPageList',
  { shows: 'addresses' },
)
export const myAddressInfoPageList = shop.post<PageQuery, PageResult<ShipAddress>>(
  '/smapp/myShipAddress/myAddressInfoPageList',
  { shows: 'addresses' },
)
export const myAddressInfo = shop.form<AddressId, ShipAddress>('smapp/myShipAddress/myAddressInfo', {
  shows: 'addresses',
})

// when the backend refuses one of the following three requests, the reason is in `data`
export const addMyAddress = shop.post<NewShipAddress, string | null>('/smapp/myShipAddress/addMyAddress', {
  changes: 'addresses',
})
export const updateMyAddress = shop.post<NewShipAddress & AddressId, string | null>(
  '/smapp/myShipAddress/updateMyAddress',
  { changes: 'addresses' },
)
export const deleteMyAddress = shop.form<AddressId, string | null>('smapp/myShipAddress/deleteMyAddress', {
  changes: 'addresses',
})
/** Returns the address from which the user's shop sends its goods. */
export const myDefaultShipAddress = assumedPaths.shop.post<void, Pick<ShipAddress, 'id' | 'detailedAddress'>>(
  'smapp/myShipAddress/myDefaultShipAddress',
  { shows: 'addresses' },
)
