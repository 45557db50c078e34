import { type NewShipAddress, addMyAddress, autoAddressCode, myAddressInfo } from '@/api/account/address'
import type { RegionDistrict } from '@/api/home/home'
import { ADDRESS_KINDS, type AddressKind } from './addressKinds'
import { useRecordForm } from '@/services/pages/useRecordForm'
import { accepted } from '@/utils/calls/request'
import { chooseLocationSync, getLocation } from '@/utils/phone/location'
import { goBack, rememberCurrentPage } from '@/utils/pages/page'
import { fieldProblem, useFormCheck } from '@/utils/pages/useFormCheck'
import { isMobileNumber } from '@/utils/text/text'
import { sendOnce } from '@/utils/state/sendOnce'
import { tellUser, toast } from '@/utils/state/toast'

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
/** Returns the fields of an address for province, city, county and street. Missing levels are emptied. */
export const toRegionFields = ([province, city, county, street]: Region[]) => ({
  addressProvince: province?.name ?? '',
  addressProvinceId: province?.code ?? '',
  addressCity: city?.name ?? '',
  addressCityId: city?.code ?? '',
  addressCounty: county?.name ?? '',
  addressCountyId: county?.code ?? '',
  addressStreet: street?.name ?? '',
  addressStreetId: street?.code ?? '',
})
export const getRegionNames = (address: Partial<NewShipAddress>) =>
  [address.addressProvince, address.addressCity, address.addressCounty, address.addressStreet].filter(
    (name): name is string => !!name,
  )
const lineOf = (address: Partial<NewShipAddress>) => getRegionNames(address).join('')

/** The form for a new address, or with an `id` for one that the user has saved. */
export function useAddressForm(kind: AddressKind, id?: string) {
  const { name, person, update } = ADDRESS_KINDS[kind]
  const record = useRecordForm<NewShipAddress>({
    async load() {
      if (!id) return { code: 200, message: '', data: empty() }
      const answer = await myAddressInfo({ id })
      const { data } = answer
      return { ...answer, data: data && { ...empty(), ...data, locationAddress: lineOf(data) } }
    },
    async save(address) {
      const isHere = rememberCurrentPage()
      await accepted(id ? update({ ...address, id }) : sendOnce(name, () => addMyAddress(address), `我的${name}`))
      if (isHere()) goBack()
      toast(id ? '地址修改成功' : '地址增加成功')
    },
    draft: id ? undefined : `address/${kind}`,
  })
  const { form } = record
  record.reload()
  const isComplete = useFormCheck(() => {
    const { userName, mobile, locationAddress, addressProvince, addressDetail } = form.value
    if (!userName) return fieldProblem('userName', `请输入${person}`)
    if (!mobile) return fieldProblem('mobile', '请输入手机号')
    if (!isMobileNumber(mobile)) return fieldProblem('mobile', '请输入正确的手机号')
    if (!locationAddress || !addressProvince) return fieldProblem('region', '请输入所在地区')
    if (!addressDetail) return fieldProblem('addressDetail', '请输入详细地址')
  })

  function choose(regions: Region[]) {
    Object.assign(form.value, toRegionFields(regions))
    form.value.locationAddress = lineOf(form.value)
  }
  /**
   * Fills in a place that the user picks on the map. A second request finds the province, the city and the county of this place. Those of
   * the previous place are deleted at once. Otherwise they would stand beside the new place until the answer arrives.
   */
  async function locate() {
    try {
      const place = await chooseLocationSync(await getLocation())
      const { latitude, longitude, name, address } = place
      Object.assign(form.value, toRegionFields([]), {
        latitude,
        longitude,
        addressDetail: name,
        locationAddress: '',
      })
      const { code, data } = await autoAddressCode(place)
      if (code !== 200 || !data?.districts?.length) throw new Error('请手动选择所在地区')
      Object.assign(form.value, toRegionFields(data.districts), { locationAddress: address })
    } catch (failure) {
      tellUser(failure, '获取地理信息失败：')
    }
  }
  return { record, choose, locate, save: () => isComplete() && record.submit() }
}
