import { openPlace } from '@/platform/location'
import { callIosPlugin } from '@/platform/plugins'
import { isIos } from '@/platform/system'
import { createCancelError, requestLocationPermission, type Place } from './location'

const MAPS = { iosamap: '高德地图', applemap: '苹果地图', baidumap: '百度地图', qqmap: '腾讯地图' } as const

/** Shows a place in a map app. On an iPhone, the user selects the app. */
export async function openLocationSync(place: Partial<Place> = {}) {
  const { latitude = 0, longitude = 0 } = place
  if (!isIos()) return openPlace({ ...place, latitude, longitude })
  const installed = await callIosPlugin('yxCanInstallMapApp', { latitudeEnd: latitude, longitudeEnd: longitude })
  const apps = (Object.keys(MAPS) as (keyof typeof MAPS)[]).flatMap(key =>
    installed[key]?.isInstallApp == '1' ? [{ title: MAPS[key], mapUrl: installed[key]!.url }] : [],
  )
  if (!apps.length) {
    uni.showModal({ content: '本机未安装地图应用', showCancel: false })
    throw createCancelError()
  }
  uni.showActionSheet({
    title: '选择地图应用',
    itemList: apps.map(({ title }) => title),
    async success({ tapIndex }) {
      const { title, mapUrl } = apps[tapIndex]!
      const { value } = await callIosPlugin('yxJumpIosMapApp', { mapUrl })
      if (value != '1') uni.showModal({ content: `${title}应用打开失败`, showCancel: false })
    },
  })
}

export async function openLocation(place: Partial<Place>) {
  await requestLocationPermission()
  return openLocationSync(place)
}
