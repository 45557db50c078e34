import { type RegionDistrict, autoAddressCode } from '@/api/home/home'
import { useStore } from '@/store'
import { getLocation } from '@/utils/phone/location'
import { silent } from '@/utils/calls/request'

/** The city that the phone is in; nothing when that cannot be told. */
export async function locateCity(): Promise<RegionDistrict | undefined> {
  try {
    const { code, data } = await autoAddressCode(await getLocation(), silent)
    return code === 200 ? data?.districts?.[1] : undefined
  } catch {
    return undefined
  }
}

let known = false
/** A city, or the whole country, has been found or chosen since the launch. A home tab that is built again then keeps it. */
export const isCityKnown = () => known

/** Makes this the city of all lists; an empty record is the whole country. */
export function setCity(city: Partial<RegionDistrict>) {
  known = true
  uni.setStorageSync('positioningCity', JSON.stringify(city))
  useStore().setPositioningCity(city)
}
