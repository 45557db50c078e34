import { loadPlaceAt } from '@/services/shops/publishPlace'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { chooseLocationSync, getLocation, type GeoPosition } from '@/utils/phone/location'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { tellUser } from '@/utils/state/toast'
import type { Listing } from './listing'

/**
 * The place where a service is offered, with its region. When the user chooses another place while a region is loading, the answer is
 * ignored.
 */
export function useServicePlace(form: () => Listing) {
  const startRequest = trackLatestRequest()

  async function setPlace(position: GeoPosition, text?: string) {
    const isLatest = startRequest()
    const { latitude: publishLatitude, longitude: publishLongitude } = position
    form().place = { publishAddress: text ?? '', publishLatitude, publishLongitude }
    const region = await loadPlaceAt(position)
    if (isLatest()) form().place = { ...region, publishAddress: text ?? region.publishAddress }
  }
  /** Fills in the place where the phone is, unless the seller chooses one before it is found. */
  async function locate() {
    const isLatest = startRequest()
    const position = await getLocation()
    if (isLatest()) setPlace(position)
  }
  async function choose() {
    try {
      const { publishLatitude, publishLongitude } = form().place
      const around = publishLongitude
        ? { latitude: Number(publishLatitude), longitude: Number(publishLongitude) }
        : await getLocation().catch(ignoreFailure)
      const { address, name, ...position } = await chooseLocationSync(around)
      await setPlace(position, address + name)
    } catch (failure) {
      tellUser(failure, '获取地理信息失败：')
    }
  }
  return { locate, choose }
}
