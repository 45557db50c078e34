import { ref } from 'vue'
import {
  addMyAddress,
  autoAddressCode,
  myAddressInfo,
  myAddressPageList,
  type NewShipAddress,
  type ShipAddress,
} from '@/api/address'
import type { RegionDistrict } from '@/api/home'
import { KINDS, type BookKind } from './addressKinds'
import { chooseLocationSync, getLocation } from '@/utils/phone/location'
import { goBack, stillHere } from '@/utils/pages/page'
import { problem, useProblems } from '@/utils/pages/useProblems'
import { isMobile } from '@/utils/text/text'
import { sendOnce } from '@/utils/state/sendOnce'
import { tell, toast, useBusy } from '@/utils/state/useBusy'

type Region = Pick<RegionDistrict, 'code' | 'name'> | null | undefined
const empty = (): NewShipAddress => ({
  userName: '',
  mobile: '',
  addressDetail: '',
  locationAddress: '',
  latitude: '',
  longitude: '',
  isDefault: 0,
  addressProvince: '',
  addressProvinceId: '',
  addressCity: '',
  addressCityId: '',
  addressCounty: '',
  addressCountyId: '',
  addressStreet: '',
  addressStreetId: '',
})
/** The four levels in the fields of the record; missing ones are emptied. */
export const regionFields = ([province, city, county, street]: Region[]) => ({
  addressProvince: province?.name ?? '',
  addressProvinceId: province?.code ?? '',
  addressCity: city?.name ?? '',
  addressCityId: city?.code ?? '',
  addressCounty: county?.name ?? '',
  addressCountyId: county?.code ?? '',
  addressStreet: street?.name ?? '',
  addressStreetId: street?.code ?? '',
})
export const regionNames = (address: Partial<NewShipAddress>) =>
  [address.addressProvince, address.addressCity, address.addressCounty, address.addressStreet].filter(
    (name): name is string => !!name,
  )
const lineOf = (address: Partial<NewShipAddress>) => regionNames(address).join('')

const add = sendOnce(
  (address: NewShipAddress) => addMyAddress(address),
  () => myAddressPageList({ page: 1, limit: 200 }),
  (one: ShipAddress, other) =>
    (['userName', 'mobile', 'addressDetail'] as const).every(field => one[field] === other[field]),
)

export function useAddressForm(kind: BookKind) {
  const { person, update } = KINDS[kind]
  const form = ref(empty())
  /** Editing starts with the record; without it there is nothing to save. */
  const state = ref<'loading' | 'ready' | 'failed'>('ready')
  const { busy, run } = useBusy()
  const isComplete = useProblems(() => {
    const { userName, mobile, locationAddress, addressProvince, addressDetail } = form.value
    if (!userName) return problem('userName', `请输入${person}`)
    if (!mobile) return problem('mobile', '请输入手机号')
    if (!isMobile(mobile)) return problem('mobile', '请输入正确的手机号')
    if (!locationAddress || !addressProvince) return problem('region', '请输入所在地区')
    if (!addressDetail) return problem('addressDetail', '请输入详细地址')
  })
  let id: string | number = ''

  async function load(addressId: string | number) {
    id = addressId
    state.value = 'loading'
    const answer = await myAddressInfo({ id }).catch(() => undefined)
    if (answer?.code !== 200 || !answer.data) return void (state.value = 'failed')
    form.value = { ...form.value, ...answer.data, locationAddress: lineOf(answer.data) }
    state.value = 'ready'
  }
  function choose(regions: Region[]) {
    Object.assign(form.value, regionFields(regions))
    form.value.locationAddress = lineOf(form.value)
  }
  /** Fills in a place from the map. Its regions are asked for separately: the old ones go at once, so that they don't stand beside the new text. */
  async function locate() {
    try {
      const place = await chooseLocationSync(await getLocation())
      const { latitude, longitude, name, address } = place
      Object.assign(form.value, regionFields([]), {
        latitude,
        longitude,
        addressDetail: name,
        locationAddress: '',
      })
      const { code, data } = await autoAddressCode(place)
      if (code !== 200 || !data?.districts?.length) throw new Error('请手动选择所在地区')
      Object.assign(form.value, regionFields(data.districts), { locationAddress: address })
    } catch (failure) {
      tell(failure, '获取地理信息失败：')
    }
  }
  const save = () =>
    run(async () => {
      if (!isComplete()) return
      const isHere = stillHere()
      const answer = await (id ? update({ ...form.value, id }) : add(form.value))
      if (answer.code !== 200) throw answer
      if (isHere()) goBack()
      toast(id ? '地址修改成功' : '地址增加成功')
    })
  return { form, state, busy, load, choose, locate, save }
}
