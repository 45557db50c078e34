import { autoAddress } from '@/api/address'
import { getLocation } from '@/utils/location'
import { quiet } from '@/utils/request'
import { tell } from '@/utils/useBusy'

/** Where a service is offered from. The regions are codes. */
export interface PublishPlace {
  publishAddress: string
  publishLongitude: number | string
  publishLatitude: number | string
  publishProvince?: string
  publishCity?: string
  publishDistrict?: string
}

/** The place of the phone; what cannot be found out is empty. */
export async function publishPlace(): Promise<PublishPlace | undefined> {
  const place = await getLocation().catch(() => undefined)
  if (!place) return
  const { longitude, latitude } = place
  const found = { publishAddress: '', publishLongitude: longitude, publishLatitude: latitude }
  const answer = await autoAddress({ latitude: `${longitude},${latitude}` }, quiet).catch(() => undefined)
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
