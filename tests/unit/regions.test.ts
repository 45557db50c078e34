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
const below = (code = '') => (tree[code === '810000' ? '香港' : code] ?? []).map(region)
const ok = <T>(data: T) => ({ code: 200, message: '', data })
let position: () => Promise<object>
vi.mock('@/utils/phone/location', () => ({ getLocation: () => position() }))

beforeEach(() => {
  position = () => Promise.resolve({ latitude: 30, longitude: 120 })
  phone.answer = ({ url, data }) => ({
    data: ok(
      /auto/i.test(url) ? { districts: ['浙江', '杭州', '西湖'].map(region) } : below((data as { code: string }).code),
    ),
  })
})

function regionsWith(children = (parent?: RegionDistrict) => Promise.resolve(ok(below(parent?.code)))) {
  const regions = useRegions({
    levels: 3,
    children,
    locate: () => Promise.resolve(ok({ districts: ['浙江', '杭州', '西湖'].map(region) })),
  })
  return { ...regions, names: () => regions.regions.value.map(found => found?.name) }
}

test('the phone is found down to its district, and a tap meanwhile wins', async () => {
  const quiet = regionsWith()
  await quiet.find()
  expect(quiet.names()).toEqual(['浙江', '杭州', '西湖'])

  const busy = regionsWith()
  await busy.provinces()
  const found = busy.find()
  await busy.choose(0, 1)
  await found
  expect(busy.names()).toEqual(['江苏', undefined, undefined])
  expect(busy.columns.value[1]!.map(({ name }) => name)).toEqual(['南京', '徐州'])
})

test('a late answer to an earlier tap does not fill the column of a later one', async () => {
  const answers: Record<string, () => void> = {}
  const regions = regionsWith(parent =>
    parent
      ? new Promise(resolve => {
          answers[parent.code] = () => resolve(ok(below(parent.code)))
        })
      : Promise.resolve(ok(below())),
  )
  await regions.provinces()
  const taps = [regions.choose(0, 0), regions.choose(0, 1)]
  answers['江苏']!()
  answers['浙江']!()
  await Promise.all(taps)
  expect(regions.columns.value[1]!.map(({ name }) => name)).toEqual(['南京', '徐州'])
})

test('an address misses no level, also when its regions did not come; a taken district is taken in its own city only', async () => {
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

test('without a position one goes on from the first province, and half an address is none', async () => {
  position = () => Promise.reject(new Error('cancel'))
  const { regions, located, chosen } = useAddress(4)
  await regions.provinces()
  expect(chosen()).toBeUndefined() // its cities are not there yet
  await located
  await expect.poll(() => regions.columns.value[1]!.map(({ name }) => name)).toEqual(['杭州', '宁波'])
  expect(chosen()).toBeUndefined()
  expect(phone.toasts).toEqual(['请选择城市', '请选择城市'])
})

test('a partner takes a city, whatever he taps, and goes on from the one he has', async () => {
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

test('a list that does not begin around the phone asks for its place with the picker', async () => {
  let asked = 0
  position = () => Promise.reject(new Error(`refused ${++asked}`))
  const choice = ref({ service: {}, title: '区域' })
  const filter = useRegionFilter({ codeKeys: ['p', 'c', 'd'] }, choice, ref(false))
  await filter.regions.provinces()
  expect(asked).toBe(0)
  await filter.open()
  await filter.open()
  expect(asked).toBe(2)
  await filter.regions.choose(0, 1)
  filter.confirm()
  await filter.open()
  expect(asked).toBe(2)
})

test("a list of jobs starts in the phone's city, narrows to what is near and forgets both on a reset", async () => {
  const choice = ref({ service: {}, title: '' })
  const open = () => useRegionFilter({ codeKeys: ['p', 'c', 'd'], emptyTitle: '', nearby: true }, choice, ref(false))
  const filter = open()
  await filter.locate()
  expect(choice.value).toEqual({ service: { c: '杭州' }, title: '杭州' })
  filter.confirm()
  expect(choice.value).toEqual({ service: { p: '浙江', c: '杭州', d: null }, title: '杭州' })
  await filter.near(5)
  await open().locate() // the page shows the list again
  expect(choice.value).toEqual({ service: { latitude: 30, longitude: 120, searchScope: 5000 }, title: '5km' })
  filter.reset()
  expect(choice.value).toEqual({ service: {}, title: '' })
})

test('a list of jobs in Hong Kong stays there when the phone is found', async () => {
  const choice = ref({ service: { p: '810000' }, title: '香港' })
  const filter = useRegionFilter({ codeKeys: ['p', 'c', 'd'], nearby: true }, choice, ref(true))
  await filter.locate()
  await expect.poll(() => filter.regions.regions.value[0]?.name).toBe('香港')
  expect(choice.value.title).toBe('香港')
})
