import { autoAddress } from '@/api/account/address'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { getLocation, type GeoPosition } from '@/utils/phone/location'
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

/** Finds the address, the province, the city and the district for these coordinates. Fields that can't be found stay empty. */
export async function loadPlaceAt({ longitude, latitude }: GeoPosition): Promise<ServicePlace> {
  const place = { publishAddress: '', publishLongitude: longitude, publishLatitude: latitude }
  const answer = await autoAddress({ latitude: `${longitude},${latitude}` }).catch(ignoreFailure)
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
  const position = await getLocation().catch(ignoreFailure)
  return position && loadPlaceAt(position)
}
