import { ref } from 'vue'
import { autoAddressCode as locateStreet } from '@/api/account/address'
import { type RegionDistrict, administrativeRegion, autoAddressCode } from '@/api/home/home'
import { finalAdministrative } from '@/api/partners/programme'
import { useRegions } from '@/components/filters/useRegions'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { toast } from '@/utils/state/toast'

export type Address = Record<'province' | 'city' | 'district' | 'street', RegionDistrict | null>

/** The regions that an `AddressPicker` offers, and the address that the user has chosen. */
export function useAddress(levels: 3 | 4) {
  /** The regions that the user can't choose. Each entry contains the names from the province down, joined by "-". */
  const taken = ref<string[]>([])
  const regions = useRegions({
    levels,
    children: parent => {
      const codes = { pCode: parent?.pcode ?? parent?.pidCode ?? '', code: parent?.code ?? '' }
      return levels === 4 ? administrativeRegion(codes) : finalAdministrative(codes)
    },
    locate: levels === 4 ? locateStreet : autoAddressCode,
    isTaken: (level, region) =>
      (level > 0 && !!Number(region.select ?? 0)) ||
      taken.value.includes(
        [...regions.regions.value.slice(0, level).map(parent => parent?.name), region.name].join('-'),
      ),
  })
  const located = regions.find().catch(ignoreFailure)

  const MISSING = ['请选择省份', '请选择城市', levels === 4 ? '请选择区/县' : '请选择区', '请选择街道/镇']
  /** Returns the chosen address once it is complete. Otherwise this tells the user which part is missing, and returns nothing. */
  function chosen(): Address | undefined {
    const chosenRegions = regions.regions.value
    const missingLevel = chosenRegions.findIndex(
      (region, level) => !region && (regions.columns.value[level]!.length || regions.missing.value[level]),
    )
    if (missingLevel >= 0) return toast(MISSING[missingLevel])
    const [province = null, city = null, district = null, street = null] = chosenRegions
    return { province, city, district, street }
  }
  /**
   * Makes more regions unavailable. `text` contains the names of a region from the province down, joined by "-". If the user has chosen one
   * of these regions, his choice is removed.
   */
  function refresh(records: { text: string }[]) {
    taken.value.push(...records.map(({ text }) => text).filter(Boolean))
    regions.chosen.value.forEach((index, level) => {
      if (index >= 0 && regions.isTaken(level, regions.columns.value[level]![index]!)) regions.chosen.value[level] = -1
    })
  }
  return { regions, located, chosen, refresh }
}
