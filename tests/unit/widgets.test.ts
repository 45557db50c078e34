import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { placeMap } from '@/components/media/placeMap'
import { useLikeHearts } from '@/components/works/useLikeHearts'
import { canShare, shareActions } from '@/components/dialogs/shareActions'
import { useStore } from '@/store'
import { useCardStore } from '@/store/card'
import { phone } from './uni'

afterEach(() => {
  vi.useRealTimers()
})

test('a map that was opened without a position gets its marker later; its library loads only once, and again after a failure', async () => {
  const calls: unknown[] = []
  const scripts: { onload: () => void; onerror: () => void }[] = []
  class Map {
    setZoomAndCenter(zoom: number, center: unknown) {
      calls.push([zoom, center])
    }
    getCenter() {
      return 'centre'
    }
    destroy() {
      calls.push('destroyed')
    }
  }
  class Marker {
    constructor({ position }: { position: unknown }) {
      calls.push(['mark', position])
    }
    setMap() {}
    setPosition() {}
  }
  vi.stubGlobal('window', { AMap: { Map, Marker, Pixel: class {} } })
  vi.stubGlobal('document', {
    createElement: () => ({}),
    head: { appendChild: (script: never) => scripts.push(script) },
  })
  const spot = { longitude: 0, latitude: 0, script: 'https://map' }

  const map = placeMap({} as HTMLElement)
  await expect(map.show({ ...spot, script: '' })).rejects.toThrow()
  const failed = map.show(spot)
  scripts[0]!.onerror()
  await expect(failed).rejects.toBeUndefined()

  const early = map.show(spot)
  scripts[1]!.onload()
  await early
  await map.show({ ...spot, longitude: 120, latitude: 30 })
  await map.show({ ...spot, longitude: 121, latitude: 31 })
  map.destroy()
  expect(calls).toEqual([[16, 'centre'], ['mark', [120, 30]], [16, [120, 30]], [16, [121, 31]], 'destroyed'])
  expect(scripts).toHaveLength(2)
})

test('the hearts of several quick likes stay until the last one is over, and then disappear together', () => {
  vi.useFakeTimers()
  const scope = effectScope()
  const [firstWork, secondWork] = scope.run(() => [useLikeHearts(), useLikeHearts()])!
  firstWork.addLike({ left: 1, top: 1 })
  vi.advanceTimersByTime(4000)
  firstWork.addLike({ left: 2, top: 2 })
  vi.advanceTimersByTime(4000)
  secondWork.addLike()
  vi.advanceTimersByTime(4000)
  expect(firstWork.likes.value).toHaveLength(2)
  vi.advanceTimersByTime(5000)
  expect([firstWork.likes.value, secondWork.likes.value]).toEqual([[], []])
  scope.stop()
  expect(vi.getTimerCount()).toBe(0)
})

test.each([
  ['a signed-out user', false, false, [true, false, false], 2],
  ['a signed-in user', true, false, [true, true, true], 0],
  ['the preview of a card', true, true, [false, false, false], 0],
])(
  'WeChat, poster and QR code can be used, are refused or ask for a login: %s',
  (_who, isLogin, preview, may, questions) => {
    useStore().setIsLogin(isLogin)
    useCardStore().setCardPreview(preview)
    expect(shareActions.map(canShare)).toEqual(may)
    expect(phone.modals).toHaveLength(questions)
  },
)
