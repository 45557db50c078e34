/** The place that `placeMap` shows, and the script that draws the map. This file runs in the view layer. */
export interface MapPlace {
  longitude: number
  latitude: number
  /** The address of the script that draws the map; empty if the app has no key for the service. */
  script: string
}

type Point = [longitude: number, latitude: number]
interface Library {
  Map: new (
    box: HTMLElement,
    options: { resizeEnable: boolean; logoControl: boolean },
  ) => {
    setZoomAndCenter: (zoom: number, center: unknown) => void
    getCenter: () => unknown
    destroy: () => void
  }
  Marker: new (options: { icon: string; position: Point; offset: unknown }) => {
    setMap: (map: unknown) => void
    setPosition: (point: Point) => void
  }
  Pixel: new (x: number, y: number) => unknown
}
const MARK = 'https://webapi.amap.com/theme/v1.3/markers/n/mark_b.png'

let loading: Promise<void> | undefined
/** Loads the script of the map service. All maps of a page share it. After a failure, the next map tries again. */
const load = (src: string) =>
  (loading ??= new Promise<void>((resolve, reject) => {
    const script = Object.assign(document.createElement('script'), {
      src,
      charset: 'utf-8',
      onload: resolve,
      onerror: reject,
    })
    document.head.appendChild(script)
  }).catch(error => {
    loading = undefined
    throw error
  }))

export function placeMap(box: HTMLElement) {
  let latest: MapPlace
  let isDestroyed = false
  let map: InstanceType<Library['Map']> | undefined
  let marker: InstanceType<Library['Marker']> | undefined

  return {
    /** Resolves once the map shows the place. Rejects if the map can't be loaded. */
    async show(spot: MapPlace) {
      latest = spot
      if (!spot.script) throw new Error('no key')
      await load(spot.script)
      if (isDestroyed) return
      const { AMap } = window as unknown as { AMap: Library }
      map ??= new AMap.Map(box, { resizeEnable: false, logoControl: false })
      const { longitude, latitude } = latest
      if (!longitude && !latitude) return map.setZoomAndCenter(16, map.getCenter())
      const point: Point = [longitude, latitude]
      if (!marker) {
        marker = new AMap.Marker({ icon: MARK, position: point, offset: new AMap.Pixel(-13, -30) })
        marker.setMap(map)
      }
      marker.setPosition(point)
      map.setZoomAndCenter(16, point)
    },
    destroy() {
      isDestroyed = true
      map?.destroy()
    },
  }
}
