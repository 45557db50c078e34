import { env } from '@/env'
import { showDialog } from './dialog.web'
import { PLACES } from './samplePlaces'

/** Converts coordinates from WGS-84 to GCJ-02, which the maps and the backend use. */
export async function toGcj({ latitude, longitude }: { latitude: number | string; longitude: number | string }) {
  const { default: gcoord } = await import('gcoord')
  const [lng, lat] = gcoord.transform([Number(longitude), Number(latitude)], gcoord.WGS84, gcoord.GCJ02)
  return { latitude: lat, longitude: lng }
}

/**
 * Returns the position of the computer or phone, in WGS-84 if `ios` is true, otherwise in GCJ-02. The browser itself only provides WGS-84.
 */
export const getPhonePosition = (ios: boolean) =>
  new Promise<{ latitude: number; longitude: number }>((resolve, reject) =>
    uni.getLocation({
      type: 'wgs84',
      highAccuracyExpireTime: env.SANDBOX ? 2000 : 15000, // Otherwise a computer that can't find its position would search for 100 seconds.
      success({ latitude, longitude }) {
        if (ios) return resolve({ latitude, longitude })
        toGcj({ latitude, longitude }).then(resolve, reject)
      },
      fail({ errMsg }: { errMsg: string }) {
        // Many computers can't find their location. In the sandbox, the first sample place is returned instead.
        if (env.SANDBOX && !/denied/i.test(errMsg)) resolve(PLACES[0])
        else reject(new Error(errMsg))
      },
    }),
  )

export async function choosePlace() {
  const name = await showDialog('选择位置', '', [...PLACES.map(place => place.name), '取消']).answer
  const place = PLACES.find(place => place.name === name)
  if (!place) throw new Error('chooseLocation:fail cancel')
  return place
}

export async function openPlace({
  name,
  address,
  latitude,
  longitude,
}: {
  latitude: number
  longitude: number
  name?: string
  address?: string
}) {
  await showDialog(name || '位置', address || `${latitude}, ${longitude}`, ['关闭']).answer
}
