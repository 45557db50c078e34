import { getLocation, type GeoPosition } from '@/utils/phone/location'
import { tellUser } from '@/utils/state/toast'

/**
 * Returns the fields with which a request limits a list to some kilometres around the user. If the user's location can't be found, this
 * function tells him why and returns nothing.
 */
export async function getNearbyFilter(kilometres: number, position?: GeoPosition) {
  try {
    const { latitude, longitude } = position ?? (await getLocation())
    return { latitude, longitude, searchScope: kilometres * 1000 }
  } catch (failure) {
    tellUser(failure)
  }
}
