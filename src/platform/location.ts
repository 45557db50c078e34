import { isIos } from './system'
// #ifdef H5
import * as web from './location.web'
// #endif

/** Returns the phone's position. The coordinates are WGS-84 on iOS and GCJ-02 on Android. */
export function getPhonePosition() {
  // #ifdef H5
  return web.getPhonePosition(isIos())
  // #endif
  // #ifndef H5
  return new Promise<UniApp.GetLocationSuccess>((resolve, reject) =>
    uni.getLocation({
      ...(isIos() ? { type: 'wgs84', isHighAccuracy: true } : { type: 'gcj02' }),
      geocode: true,
      success: resolve,
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}

/** Opens a map where the user selects a place. */
export function choosePlace(around: { latitude?: number; longitude?: number }) {
  // #ifdef H5
  return web.choosePlace()
  // #endif
  // #ifndef H5
  return new Promise<UniApp.ChooseLocationSuccess>((resolve, reject) =>
    uni.chooseLocation({
      ...around,
      success: resolve,
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}

/** Shows a place in a map app. */
export function openPlace(place: { latitude: number; longitude: number; name?: string; address?: string }) {
  // #ifdef H5
  return web.openPlace(place)
  // #endif
  // #ifndef H5
  return new Promise<void>((resolve, reject) =>
    uni.openLocation({
      ...place,
      success: () => resolve(),
      fail: ({ errMsg }: { errMsg: string }) => reject(new Error(errMsg)),
    }),
  )
  // #endif
}
