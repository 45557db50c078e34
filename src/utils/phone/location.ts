import { askIos, choosePlace, isIos, openAppSettings, permit, position } from '@/platform/native'

export interface Position {
  latitude: number
  longitude: number
}
export interface Place extends Position {
  name: string
  address: string
}

export const cancelled = () => new Error('cancel')

/** Offers an iPhone's user the settings; whatever the answer, the present action is over. */
export async function authSettingModalSync(): Promise<never> {
  if (!isIos()) throw cancelled()
  await new Promise(resolve => setTimeout(resolve, 1000))
  await new Promise<void>(resolve =>
    uni.showModal({
      title: '提示',
      content: '当前应用未授权定位设置，是否前往设置授权？',
      success: ({ confirm }) => {
        if (confirm) openAppSettings()
      },
      complete: () => resolve(),
    }),
  )
  throw cancelled()
}

export async function permitted() {
  const given = isIos() ? (await askIos('yxGetLocationData', { token: '' })).value !== '0' : await permit('location')
  if (!given) await authSettingModalSync()
}

/** An iPhone reads WGS-84; the maps and the backend expect GCJ-02. */
export async function wgs2gcj<P extends Position>(place: P): Promise<P> {
  const { data } = await askIos('yxGetCoordinate', { latitude: place.latitude, longitude: place.longitude, type: '6' })
  return { ...place, latitude: Number(data.latitude), longitude: Number(data.longitude) }
}

/** What the position service says, and what the user reads. */
const reasons: [words: RegExp, reason: string][] = [
  [/nocell|geolocation:12/i, '未打开手机定位服务，请打开手机定位服务后重试'],
  [/den(y|ied)|permission/i, '未允许使用定位，请在设置中允许后重试'],
  [/^/, '定位失败，请稍后重试'],
]

/** Where the phone is, in GCJ-02. Rejects with "cancel" when the user does not allow it. */
export async function getLocation(): Promise<Position> {
  await permitted()
  try {
    const place = await position()
    return isIos() ? await wgs2gcj(place) : place
  } catch (error) {
    throw new Error(reasons.find(([words]) => words.test((error as Error).message))![1])
  }
}

/** Lets the user pick a place. */
export const chooseLocationSync = (around: Partial<Position> = {}): Promise<Place> => choosePlace(around)
