import { autoAddress } from '@/api/account/address'
import { getLocation, type Position } from '@/utils/phone/location'
import { tell } from '@/utils/state/toast'

/** Where a service is offered from. The regions are codes. */
export interface PublishPlace {
  publishAddress: string
  publishLongitude: number | string
  publishLatitude: number | string
  publishProvince?: string
  publishCity?: string
  publishDistrict?: string
}

/** The address and the regions of a position; what cannot be found out is empty. */
export async function placeAt({ longitude, latitude }: Position): Promise<PublishPlace> {
  const found = { publishAddress: '', publishLongitude: longitude, publishLatitude: latitude }
  const answer = await autoAddress({ latitude: `${longitude},${latitude}` }).catch(() => undefined)
  if (!answer) return found
  if (answer.code !== 200) {
    tell(answer)
    return found
  }
  const [province, city, district] = answer.data.districts ?? []
  return {
    ...found,
    publishAddress: answer.data.address ?? '',
    publishProvince: province?.code,
    publishCity: city?.code,
    publishDistrict: district?.code,
  }
}

/** The place of the phone, if it can be had. */
export async function publishPlace() {
  const position = await getLocation().catch(() => undefined)
  return position && placeAt(position)
}
