import type { RegionDistrict } from '@/api/home/home'
import type { DistrictChoice } from '@/api/partners/programme'

/**
 * A row of the form in which the user selects one city. It's an empty object until he has selected a city. `id` is the id of the city that
 * the platform has stored for this row. It stays when the user selects another city, so that the platform replaces the stored city.
 */
export type CitySlot = Partial<DistrictChoice & { id: string | number }>

/** The option 不限 in the list of districts. With it, the user selects the whole city. */
export const WHOLE_CITY: RegionDistrict = { code: '', name: '不限' }

export function districtChoiceOf(regions: (RegionDistrict | null | undefined)[]): DistrictChoice {
  const selected = regions.filter(region => !!region?.code) as RegionDistrict[]
  return { text: selected.map(({ name }) => name).join('-'), value: selected.map(({ code }) => code).join('-') }
}
