import type { RegionDistrict } from '@/api/home/home'
import type { DistrictChoice } from '@/api/partners/programme'

/** One city of a partner; empty until it is chosen. `id` is the record that it replaces. */
export type CitySlot = Partial<DistrictChoice & { id: string | number }>

/** Chosen in place of a district, it stands for the whole city. */
export const WHOLE: RegionDistrict = { code: '', name: '不限' }

export function choiceOf(regions: (RegionDistrict | null | undefined)[]): DistrictChoice {
  const named = regions.filter(region => !!region?.code) as RegionDistrict[]
  return { text: named.map(({ name }) => name).join('-'), value: named.map(({ code }) => code).join('-') }
}
