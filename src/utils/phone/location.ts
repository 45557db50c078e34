import { choosePlace, getPhonePosition } from '@/platform/location'
import { openAppSettings, requestPermission } from '@/platform/permissions'
import { callIosPlugin } from '@/platform/plugins'
import { isIos } from '@/platform/system'
import { reportFault } from '@/utils/calls/reportFault'
import { confirm } from '@/utils/pages/confirm'
import { sleep } from '@/utils/state/timing'

export interface GeoPosition {
  latitude: number
  longitude: number
}
export interface Place extends GeoPosition {
  name: string
  address: string
}

export const createCancelError = () => new Error('cancel')

/**
 * Offers to open the phone's settings, where the user can allow the location service. It always rejects, because the current action can't
 * go on. Only an iPhone needs this.
 */
export async function authSettingModalSync(): Promise<never> {
  if (!isIos()) throw createCancelError()
  await sleep(1000)
  if (await confirm('当前应用未授权定位设置，是否前往设置授权？')) openAppSettings()
  throw createCancelError()
}

/** Asks the user to let the app use the location service. Rejects with "cancel" if he doesn't. */
export async function requestLocationPermission() {
  const isAllowed = isIos()
    ? (await callIosPlugin('yxGetLocationData', { token: '' })).value !== '0'
    : await requestPermission('location')
  if (!isAllowed) await authSettingModalSync()
}

/** Converts coordinates from WGS-84, which an iPhone returns, to GCJ-02, which the maps and the backend use. */
export async function wgs2gcj<P extends GeoPosition>(place: P): Promise<P> {
  const { data } = await callIosPlugin('yxGetCoordinate', {
    latitude: place.latitude,
    longitude: place.longitude,
    type: '6',
  })
  return { ...place, latitude: Number(data.latitude), longitude: Number(data.longitude) }
}

/** Pairs an error message of the phone's location service with the message for the user. */
const reasons: [words: RegExp, reason: string][] = [
  [/nocell|geolocation:12|未开启位置服务/i, '未打开手机定位服务，请打开手机定位服务后重试'],
  [/den(y|ied)|permission|权限/i, '未允许使用定位，请在设置中允许后重试'],
  [/^/, '定位失败，请稍后重试'],
]

/** Returns the position of the phone in GCJ-02. Rejects with "cancel" when the user doesn't allow it. */
export async function getLocation(): Promise<GeoPosition> {
  await requestLocationPermission()
  try {
    const place = await getPhonePosition()
    return isIos() ? await wgs2gcj(place) : place
  } catch (error) {
    reportFault(error)
    throw new Error(reasons.find(([words]) => words.test((error as Error).message))![1])
  }
}

/** Opens a map where the user selects a place. */
export const chooseLocationSync = (around: Partial<GeoPosition> = {}): Promise<Place> => choosePlace(around)
