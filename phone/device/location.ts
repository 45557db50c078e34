/** The location service of the phone. The position is the one of the browser. */
import manifest from '../../src/manifest.json'
import { PLACES } from '../../src/platform/samplePlaces'
import { reportRefusal } from './refusals'
import { isIphone } from './system'

type Done<Value = unknown> = (value: Value) => void

const { geolocation: services } = manifest['app-plus'].distribute.sdkConfigs
/** The map provider's location service only returns GCJ-02, the location service of the phone's system only WGS-84. */
const coordinateTypes = ['gcj02', ...('system' in services && isIphone ? ['wgs84'] : [])]
const refusal = { code: 1, message: isIphone ? '权限验证失败' : '获取定位权限失败' }

export const geolocation = {
  getCurrentPosition(done: Done, failed: Done, { coordsType }: { coordsType: string }) {
    if (!coordinateTypes.includes(coordsType)) {
      reportRefusal(`a position in ${coordsType}, for which the manifest has no service`)
      return failed({ code: 4, message: '不支持的coordsType' })
    }
    const report = ({ latitude, longitude }: { latitude: number; longitude: number }) =>
      done({ coords: { latitude, longitude, accuracy: 20, altitude: 0, speed: 0 }, coordsType })
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => report(coords),
      // Many computers can't find their location, but a phone can. So the first sample place is returned.
      ({ code, PERMISSION_DENIED }) => (code === PERMISSION_DENIED ? failed(refusal) : report(PLACES[0])),
      { timeout: 2000 },
    )
  },
  watchPosition: () => 1,
  clearWatch() {},
}
