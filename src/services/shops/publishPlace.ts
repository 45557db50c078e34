import { autoAddress } from '@/api/account/address'
import { getLocation, type Position } from '@/utils/phone/location'
import { tellUser } from '@/utils/state/toast'

/** The place where a service is offered. Province, city and district are codes of regions. */
export interface ServicePlace {
  publishAddress: string
  publishLongitude: number | string
  publishLatitude: number | string
  publishProvince?: string
  publishCity?: string
  publishDistrict?: string
}

/** Finds the address and the regions of a position. What can't be found stays empty. */
export async function loadPlaceAt({ longitude, latitude }: Position): Promise<ServicePlace> {
  const place = { publishAddress: '', publishLongitude: longitude, publishLatitude: latitude }
  const answer = await autoAddress({ latitude: `${longitude},${latitude}` }).catch(() => undefined)
  if (!answer) return place
  if (answer.code !== 200) {
    tellUser(answer)
    return place
  }
  const [province, city, district] = answer.data.districts ?? []
  return {
    ...place,
    publishAddress: answer.data.address ?? '',
    publishProvince: province?.code,
    publishCity: city?.code,
    publishDistrict: district?.code,
  }
}

/** Returns the place where the phone is now. Returns undefined when the user doesn't let the app find the phone, or when that fails. */
export async function loadCurrentServicePlace() {
  const position = await getLocation().catch(() => undefined)
  return position && loadPlaceAt(position)
}
