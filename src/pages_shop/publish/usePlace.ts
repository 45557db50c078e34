import { autoAddress } from '@/api/address'
import { chooseLocationSync, getLocation, type Position } from '@/utils/location'
import { quiet } from '@/utils/request'
import { tell } from '@/utils/useBusy'
import type { Listing, Place } from './listing'

/** Where a service is offered. The codes of its regions follow the place; an answer that is late belongs to a place that has been left. */
export function usePlace(form: () => Listing) {
  let turn = 0

  async function take(place: Position & { text?: string }) {
    const mine = ++turn
    const { latitude, longitude, text = form().place.text } = place
    form().place = { text, latitude, longitude }
    const answer = await autoAddress({ latitude: `${longitude},${latitude}` }, quiet).catch(() => undefined)
    if (!answer || mine !== turn) return
    if (answer.code !== 200) return tell(answer)
    const [province, city, district] = answer.data.districts ?? []
    Object.assign(form().place, {
      text: place.text ?? answer.data.address,
      publishProvince: province?.code,
      publishCity: city?.code,
      publishDistrict: district?.code,
    } satisfies Partial<Place>)
  }

  /** Where the phone is, unless the seller has chosen a place by then. */
  async function locate() {
    const mine = ++turn
    const position = await getLocation()
    if (mine === turn) take(position)
  }
  async function choose() {
    try {
      const { latitude, longitude } = form().place
      const around = longitude
        ? { latitude: Number(latitude), longitude: Number(longitude) }
        : await getLocation().catch(() => ({}))
      const { address, name, ...position } = await chooseLocationSync(around)
      await take({ ...position, text: address + name })
    } catch (failure) {
      tell(failure, '获取地理信息失败：')
    }
  }
  return { locate, choose }
}
