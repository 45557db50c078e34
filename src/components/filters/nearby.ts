import { getLocation, type Position } from '@/utils/phone/location'
import { tellUser } from '@/utils/state/toast'

/**
 * The fields of a request that limit a list to some kilometres around the user. If his location can't be found, it tells him and returns
 * nothing.
 */
export async function nearbyQuery(kilometres: number, position?: Position) {
  try {
    const { latitude, longitude } = position ?? (await getLocation())
    return { latitude, longitude, searchScope: kilometres * 1000 }
  } catch (failure) {
    tellUser(failure)
  }
}
