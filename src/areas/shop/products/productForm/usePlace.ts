import { placeAt } from '@/services/shops/publishPlace'
import { chooseLocationSync, getLocation, type Position } from '@/utils/phone/location'
import { tell } from '@/utils/state/useBusy'
import type { Listing } from './listing'

/** Where a service is offered. Its regions follow the place; an answer that is late belongs to a place that has been left. */
export function usePlace(form: () => Listing) {
  let turn = 0

  async function take(position: Position, text?: string) {
    const mine = ++turn
    const { latitude: publishLatitude, longitude: publishLongitude } = position
    form().place = { publishAddress: text ?? '', publishLatitude, publishLongitude }
    const found = await placeAt(position)
    if (mine === turn) form().place = { ...found, publishAddress: text ?? found.publishAddress }
  }
  /** Where the phone is, unless the seller has chosen a place by then. */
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
