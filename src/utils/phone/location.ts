import { askIos, choosePlace, isIos, openAppSettings, openPlace, permit, position } from '@/platform/native'

export interface Position {
  latitude: number
  longitude: number
}
export interface Place extends Position {
  name: string
  address: string
}

const cancelled = () => new Error('cancel')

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

async function permitted() {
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

const MAPS = { iosamap: '高德地图', applemap: '苹果地图', baidumap: '百度地图', qqmap: '腾讯地图' } as const

/** Shows a place in a map app; an iPhone's user chooses which. */
export async function openLocationSync(place: Partial<Place> = {}) {
  const { latitude = 0, longitude = 0 } = place
  if (!isIos()) return openPlace({ ...place, latitude, longitude })
  const installed = await askIos('yxCanInstallMapApp', { latitudeEnd: latitude, longitudeEnd: longitude })
  const apps = (Object.keys(MAPS) as (keyof typeof MAPS)[]).flatMap(key =>
    installed[key]?.isInstallApp == '1' ? [{ title: MAPS[key], mapUrl: installed[key]!.url }] : [],
  )
  if (!apps.length) {
    uni.showModal({ content: '本机未安装地图应用', showCancel: false })
    throw cancelled()
  }
  uni.showActionSheet({
    title: '选择地图应用',
    itemList: apps.map(({ title }) => title),
    async success({ tapIndex }) {
      const { title, mapUrl } = apps[tapIndex]!
      const { value } = await askIos('yxJumpIosMapApp', { mapUrl })
      if (value != '1') uni.showModal({ content: `${title}应用打开失败`, showCancel: false })
    },
  })
}

export async function openLocation(place: Partial<Place>) {
  await permitted()
  return openLocationSync(place)
}
