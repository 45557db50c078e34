import { beforeEach, expect, test, vi } from 'vitest'
import type { RegionDistrict } from '@/api/home'
import { useRegions } from '@/components/RegionSheet/useRegions'

const tree: Record<string, string[]> = { '': ['浙江', '江苏'], '浙江': ['杭州', '宁波'], '江苏': ['南京'], '杭州': ['西湖'], '宁波': ['海曙'], '南京': ['玄武'] }
const region = (name: string): RegionDistrict => ({ code: name, name })
const ok = <T>(data: T) => ({ code: 200, message: '', data })
let position: () => Promise<object>
vi.mock('@/utils/location', () => ({ getLocation: () => position() }))
beforeEach(() => { position = () => Promise.resolve({ latitude: 30, longitude: 120 }) })

function regionsWith(children = (parent?: RegionDistrict) => Promise.resolve(ok((tree[parent?.code ?? ''] ?? []).map(region)))) {
  const regions = useRegions({ levels: 3, children, locate: () => Promise.resolve(ok({ districts: ['浙江', '杭州', '西湖'].map(region) })) })
  return { ...regions, names: () => regions.regions.value.map(found => found?.name) }
}

test('the phone is found down to its district, and a tap meanwhile wins', async () => {
  const quiet = regionsWith()
  await quiet.find()
  expect(quiet.names()).toEqual(['浙江', '杭州', '西湖'])

  const busy = regionsWith()
  await busy.provinces
  const found = busy.find()
  await busy.choose(0, 1)
  await found
  expect(busy.names()).toEqual(['江苏', undefined, undefined])
  expect(busy.columns.value[1]).toEqual([region('南京')])
})

test('a late answer to an earlier tap does not fill the column of a later one', async () => {
  const answers: Record<string, () => void> = {}
  const regions = regionsWith(parent => parent
    ? new Promise((resolve) => { answers[parent.code] = () => resolve(ok(tree[parent.code]!.map(region))) })
    : Promise.resolve(ok(tree['']!.map(region))))
  await regions.provinces
  const taps = [regions.choose(0, 0), regions.choose(0, 1)]
  answers['江苏']!()
  answers['浙江']!()
  await Promise.all(taps)
  expect(regions.columns.value[1]!.map(({ name }) => name)).toEqual(['南京'])
})
