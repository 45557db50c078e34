import type { RegionDistrict } from '@/api/home/home'
import type { DistrictChoice } from '@/api/partners/programme'

/**
 * One city of a partner; an empty object until the user has selected it. `id` is the id of the stored city. It stays when the user selects
 * another city, so that the platform replaces the stored one.
 */
export type CitySlot = Partial<DistrictChoice & { id: string | number }>

/** The option 不限 in the list of districts. With it, the user selects the whole city. */
export const WHOLE_CITY: RegionDistrict = { code: '', name: '不限' }

export function districtChoiceOf(regions: (RegionDistrict | null | undefined)[]): DistrictChoice {
  const selected = regions.filter(region => !!region?.code) as RegionDistrict[]
  return { text: selected.map(({ name }) => name).join('-'), value: selected.map(({ code }) => code).join('-') }
}
