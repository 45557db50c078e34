import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import type { RegionDistrict } from '@/api/home/home'
import { useRegionTree } from '@/areas/partners/components/CitySlots/useRegionTree'
import { useAddress } from '@/components/fields/useAddress'
import { useRegionFilter } from '@/components/filters/useRegionFilter'
import { useRegions } from '@/components/filters/useRegions'
import { phone } from './uni'

const tree: Record<string, string[]> = {
  '': ['浙江', '江苏', '香港'],
  浙江: ['杭州', '宁波'],
  江苏: ['南京', '徐州'],
  杭州: ['西湖'],
  宁波: ['海曙'],
  南京: ['玄武', '鼓楼'],
  徐州: ['云龙', '鼓楼'],
  香港: ['香港'],
}
const codes: Record<string, string> = { 香港: '810000' }
const region = (name: string): RegionDistrict => ({ code: codes[name] ?? name, name })
const childrenOf = (code = '') => (tree[code === '810000' ? '香港' : code] ?? []).map(region)
const ok = <T>(data: T) => ({ code: 200, message: '', data })
let position: () => Promise<object>
vi.mock('@/utils/phone/location', () => ({ getLocation: () => position() }))

beforeEach(() => {
  position = () => Promise.resolve({ latitude: 30, longitude: 120 })
  phone.answer = ({ url, data }) => ({
    data: ok(
      /auto/i.test(url)
        ? { districts: ['浙江', '杭州', '西湖'].map(region) }
        : childrenOf((data as { code: string }).code),
    ),
  })
})

function openRegions(children = (parent?: RegionDistrict) => Promise.resolve(ok(childrenOf(parent?.code)))) {
  const regions = useRegions({
    levels: 3,
    children,
    locate: () => Promise.resolve(ok({ districts: ['浙江', '杭州', '西湖'].map(region) })),
  })
  return { ...regions, names: () => regions.regions.value.map(found => found?.name) }
}

test('the phone’s location chooses province, city and district, unless the user chooses a region in the meantime', async () => {
  const quiet = openRegions()
  await quiet.find()
  expect(quiet.names()).toEqual(['浙江', '杭州', '西湖'])

  const busy = openRegions()
  await busy.provinces()
  const found = busy.find()
  await busy.choose(0, 1)
  await found
  expect(busy.names()).toEqual(['江苏', undefined, undefined])
  expect(busy.columns.value[1]!.map(({ name }) => name)).toEqual(['南京', '徐州'])
})

test('a late answer to an earlier tap does not replace the regions of a later one', async () => {
  const answers: Record<string, () => void> = {}
  const regions = openRegions(parent =>
    parent
      ? new Promise(resolve => {
          answers[parent.code] = () => resolve(ok(childrenOf(parent.code)))
        })
      : Promise.resolve(ok(childrenOf())),
  )
  await regions.provinces()
  const taps = [regions.choose(0, 0), regions.choose(0, 1)]
  answers['江苏']!()
  answers['浙江']!()
  await Promise.all(taps)
  expect(regions.columns.value[1]!.map(({ name }) => name)).toEqual(['南京', '徐州'])
})

test('an address needs all of its levels, even if its regions cannot be loaded; a district that is taken in one city is free in another', async () => {
  const { regions, located, chosen, refresh } = useAddress(3)
  await located
  const names = () => Object.values(chosen() ?? {}).map(found => found?.name)
  const answer = phone.answer
  phone.answer = () => ({ data: { code: 4001, message: '忙', data: null } })
  await regions.choose(0, 1)
  expect(chosen()).toBeUndefined()
  expect(phone.toasts).toEqual(['忙', '请选择城市'])

  phone.answer = answer
  await regions.choose(0, 1)
  await regions.choose(1, 0)
  await regions.choose(2, 1)
  expect(names()).toEqual(['江苏', '南京', '鼓楼', undefined])
  refresh([{ text: '江苏-南京-鼓楼' }, { text: '' }])
  await regions.choose(2, 1)
  expect(chosen()).toBeUndefined()
  await regions.choose(1, 1)
  await regions.choose(2, 1)
  expect(names()).toEqual(['江苏', '徐州', '鼓楼', undefined])
})

test('without a location the picker begins with the first province, and an incomplete address is refused', async () => {
  position = () => Promise.reject(new Error('cancel'))
  const { regions, located, chosen } = useAddress(4)
  await regions.provinces()
  expect(chosen()).toBeUndefined() // the cities of the province have not loaded yet
  await located
  await expect.poll(() => regions.columns.value[1]!.map(({ name }) => name)).toEqual(['杭州', '宁波'])
  expect(chosen()).toBeUndefined()
  expect(phone.toasts).toEqual(['请选择城市', '请选择城市'])
})

test('a partner always has a city, whatever he taps, and the picker opens with the one he has chosen before', async () => {
  const node = (name: string): object => ({ name, addressCode: name, children: (tree[name] ?? []).map(node) })
  phone.answer = () => ({ data: ok(['浙江', '江苏'].map(node)) })
  const { chosen, show, regions } = useRegionTree()
  await show()
  expect(chosen()?.text).toBe('浙江-杭州')
  expect(regions.columns.value[2]!.map(({ name }) => name)).toEqual(['不限', '西湖'])
  await regions.choose(0, 1)
  expect(chosen()?.text).toBe('江苏-南京')
  await show('江苏-徐州-云龙')
  expect(chosen()?.text).toBe('江苏-徐州-云龙')
})

test('a list that does not begin in the user’s own city requests his location only when he opens the picker', async () => {
  let locationRequests = 0
  position = () => Promise.reject(new Error(`refused ${++locationRequests}`))
  const choice = ref({ service: {}, title: '区域' })
  const filter = useRegionFilter({ codeKeys: ['p', 'c', 'd'] }, choice, ref(false))
  await filter.regions.provinces()
  expect(locationRequests).toBe(0)
  await filter.open()
  await filter.open()
  expect(locationRequests).toBe(2)
  await filter.regions.choose(0, 1)
  filter.confirm()
  await filter.open()
  expect(locationRequests).toBe(2)
})

test('a list of jobs begins in the user’s city, can be limited to a distance, and forgets both after a reset', async () => {
  const choice = ref({ service: {}, title: '' })
  const open = () => useRegionFilter({ codeKeys: ['p', 'c', 'd'], emptyTitle: '', nearby: true }, choice, ref(false))
  const filter = open()
  await filter.locate()
  expect(choice.value).toEqual({ service: { c: '杭州' }, title: '杭州' })
  filter.confirm()
  expect(choice.value).toEqual({ service: { p: '浙江', c: '杭州', d: null }, title: '杭州' })
  await filter.near(5)
  await open().locate() // the user opens the list again
  expect(choice.value).toEqual({ service: { latitude: 30, longitude: 120, searchScope: 5000 }, title: '5km' })
  filter.reset()
  expect(choice.value).toEqual({ service: {}, title: '' })
})

test('a list of jobs in Hong Kong stays there when the phone’s location is found', async () => {
  const choice = ref({ service: { p: '810000' }, title: '香港' })
  const filter = useRegionFilter({ codeKeys: ['p', 'c', 'd'], nearby: true }, choice, ref(true))
  await filter.locate()
  await expect.poll(() => filter.regions.regions.value[0]?.name).toBe('香港')
  expect(choice.value.title).toBe('香港')
})
