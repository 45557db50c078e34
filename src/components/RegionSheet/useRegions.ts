import { computed, ref } from 'vue'
import type { LocatedRegions } from '@/api/address'
import type { RegionDistrict } from '@/api/home'
import { getLocation, type Position } from '@/utils/location'
import type { ApiResponse } from '@/utils/request'

interface Options {
  /** Columns, from the province down. */
  levels: 3 | 4
  /** The regions below one; without one the provinces. */
  children: (parent?: RegionDistrict) => Promise<ApiResponse<RegionDistrict[]>>
  /** The regions that a position lies in. */
  locate: (place: Position) => Promise<ApiResponse<LocatedRegions>>
  /** Regions that cannot be chosen. */
  isTaken?: (level: number, region: RegionDistrict) => boolean
}

/** The administrative regions, column by column: what each offers and which one is chosen (-1: none). */
export function useRegions({ levels, children, locate, isTaken = () => false }: Options) {
  const columns = ref<RegionDistrict[][]>(Array.from({ length: levels }, () => []))
  /** The first province counts as chosen until the position or a tap says otherwise. */
  const chosen = ref<number[]>(Array.from({ length: levels }, (_, level) => level ? -1 : 0))
  const located = ref<RegionDistrict[]>([])
  const locating = ref(false)
  const requests = columns.value.map(() => 0)
  let taps = 0

  const regions = computed(() => chosen.value.map((index, level) => columns.value[level]![index]))

  async function load(level: number, parent?: RegionDistrict) {
    const request = ++requests[level]!
    const answer = await children(parent).catch(() => undefined)
    if (request === requests[level] && answer?.code === 200) columns.value[level] = answer.data ?? []
  }
  const provinces = load(0)

  /** Empties the columns below a level. */
  function clear(level: number) {
    for (let below = level + 1; below < levels; below++) {
      requests[below]!++
      columns.value[below] = []
      chosen.value[below] = -1
    }
  }
  async function choose(level: number, index: number) {
    const region = columns.value[level]![index]!
    if (isTaken(level, region)) return
    taps++
    clear(level)
    chosen.value[level] = index
    if (level + 1 < levels) await load(level + 1, region)
  }
  function reset() {
    taps++
    clear(0)
    chosen.value[0] = -1
  }
  /** Chooses the regions around the phone, unless the user was faster. Answers the position. */
  async function find() {
    const before = taps
    const place = await getLocation()
    locating.value = true
    try {
      const { code, data } = await locate(place)
      if (code !== 200) return place
      located.value = data?.districts ?? []
      if (before !== taps) return place
      await Promise.all([provinces, ...located.value.slice(0, levels - 1).map((region, level) => load(level + 1, region))])
      if (before === taps)
        chosen.value = columns.value.map((list, level) => list.findIndex(region => region.name === located.value[level]?.name && !isTaken(level, region)))
      return place
    } finally {
      locating.value = false
    }
  }
  return { columns, chosen, regions, located, locating, provinces, choose, reset, find, isTaken }
}
export type Regions = ReturnType<typeof useRegions>
