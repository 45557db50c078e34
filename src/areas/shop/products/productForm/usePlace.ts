import { placeAt } from '@/services/shops/publishPlace'
import { chooseLocationSync, getLocation, type Position } from '@/utils/phone/location'
import { tell } from '@/utils/state/toast'
import type { Listing } from './listing'

/** The place where a service is offered, with its regions. Answers for a place that is no longer chosen are dropped. */
export function usePlace(form: () => Listing) {
  let turn = 0

  async function take(position: Position, text?: string) {
    const mine = ++turn
    const { latitude: publishLatitude, longitude: publishLongitude } = position
    form().place = { publishAddress: text ?? '', publishLatitude, publishLongitude }
    const found = await placeAt(position)
    if (mine === turn) form().place = { ...found, publishAddress: text ?? found.publishAddress }
  }
  /** Takes the phone's place, unless the seller has chosen one by the time it is known. */
  async function locate() {
    const mine = ++turn
    const position = await getLocation()
    if (mine === turn) take(position)
  }
  async function choose() {
    try {
      const { publishLatitude, publishLongitude } = form().place
      const around = publishLongitude
        ? { latitude: Number(publishLatitude), longitude: Number(publishLongitude) }
        : await getLocation().catch(() => ({}))
      const { address, name, ...position } = await chooseLocationSync(around)
      await take(position, address + name)
    } catch (failure) {
      tell(failure, '获取地理信息失败：')
    }
  }
  return { locate, choose }
}
