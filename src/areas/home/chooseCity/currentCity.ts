import { type RegionDistrict, autoAddressCode } from '@/api/home/home'
import { useStore } from '@/store'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { getLocation } from '@/utils/phone/location'
import { inBackground } from '@/utils/calls/request'
import { writeStorage } from '@/platform/phoneStorage'

/** Returns the city that the phone is in; undefined when the phone's location can't be found. */
export async function locateCity(): Promise<RegionDistrict | undefined> {
  try {
    const { code, data } = await autoAddressCode(await getLocation(), inBackground)
    return code === 200 ? data?.districts?.[1] : undefined
  } catch (failure) {
    return ignoreFailure(failure)
  }
}

let isKnown = false
/**
 * Whether a city or the whole country has been set since the app was started. If so, the home tab doesn't replace it with the city where
 * the phone is.
 */
export const isCitySet = () => isKnown

/** Sets the city of all lists; an empty record stands for the whole country. */
export function setCity(city: Partial<RegionDistrict>) {
  isKnown = true
  writeStorage('positioningCity', JSON.stringify(city))
  useStore().setPositioningCity(city)
}
