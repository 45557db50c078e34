import { computed, ref } from 'vue'
import type { RegionsAtPosition } from '@/api/account/address'
import type { RegionDistrict } from '@/api/home/home'
import { getLocation, type GeoPosition } from '@/utils/phone/location'
import { accepted, type ApiResponse } from '@/utils/calls/request'
import { tellUser } from '@/utils/state/toast'

interface Options {
  /** The number of columns with regions, from the province down. */
  levels: 3 | 4
  /** How many columns are filled with the user's location. He chooses the regions in the other columns himself. */
  depth?: number
  /** Loads the regions inside `parent`. Without `parent`, this loads the provinces. */
  children: (parent?: RegionDistrict) => Promise<ApiResponse<RegionDistrict[]>>
  /** Loads the regions in which a position lies. */
  locate: (place: GeoPosition) => Promise<ApiResponse<RegionsAtPosition>>
  /** Tells whether a region can't be chosen. */
  isTaken?: (level: number, region: RegionDistrict) => boolean
  /** Every column always has a choice: its first region, until the user chooses another one. */
  complete?: boolean
}

/**
 * The administrative regions, with a column for each level (province, city, district, street): which regions each column offers, and the
 * index of the chosen one (-1 for none).
 */
export function useRegions({ levels, depth = levels, children, locate, isTaken = () => false, complete }: Options) {
  const columns = ref<RegionDistrict[][]>(Array.from({ length: levels }, () => []))
  /**
   * The index of the chosen region in each column. The first province counts as chosen until the user's location is known or the user taps
   * another one.
   */
  const chosen = ref<number[]>(columns.value.map((_, level) => (level ? -1 : 0)))
  /** For each column: whether its regions still have to be loaded. At first, only the cities of the first province are missing. */
  const missing = ref<boolean[]>(columns.value.map((_, level) => level === 1))
  const position = ref<GeoPosition>()
  const located = ref<RegionDistrict[]>([])
  const locating = ref(false)
  const requests = columns.value.map(() => 0)
  let taps = 0

  const regions = computed(() => chosen.value.map((index, level) => columns.value[level]![index]))

  /** Loads the regions of a column. Resolves with the error if the request fails, unless a newer request has replaced this one. */
  async function load(level: number, parent?: RegionDistrict) {
    const request = ++requests[level]!
    missing.value[level] = true
    const answer = await children(parent).catch((failure: unknown) => ({ code: 0, data: null, failure }))
    if (request !== requests[level]) return
    if (answer.code !== 200) return 'failure' in answer ? answer.failure : answer
    columns.value[level] = answer.data ?? []
    missing.value[level] = false
  }
  let provincesRequest: Promise<unknown> | undefined
  /** Loads the provinces if they aren't loaded yet. */
  async function provinces() {
    if (!columns.value[0]!.length)
      await (provincesRequest ??= load(0).finally(() => {
        provincesRequest = undefined
      }))
  }
  void provinces()

  /** Empties the columns of regions below a level. */
  function clear(level: number) {
    for (let below = level + 1; below < levels; below++) {
      requests[below]!++
      columns.value[below] = []
      chosen.value[below] = -1
      missing.value[below] = false
    }
  }
  async function choose(level: number, index: number) {
    const region = columns.value[level]![index]!
    if (isTaken(level, region)) return
    const thisTap = ++taps
    clear(level)
    chosen.value[level] = index
    if (level + 1 === levels) return
    const failure = await load(level + 1, region)
    if (failure) tellUser(failure)
    else if (complete && thisTap === taps && columns.value[level + 1]!.length) await choose(level + 1, 0)
  }
  /** Chooses a region by its names, from the province down. */
  async function show(names: string[]) {
    await provinces()
    for (const [level, name] of names.entries()) {
      const index = columns.value[level]!.findIndex(region => region.name === name)
      if (index < 0) return
      await choose(level, index)
      if (chosen.value[level] !== index) return // the region can't be chosen, or the user has tapped another one meanwhile
    }
  }
  function reset() {
    taps++
    clear(0)
    chosen.value[0] = -1
  }
  /** To be called when the picker opens. Loads the cities of the first province, which is chosen until the user's location is found. */
  async function start() {
    await provinces()
    const [first] = regions.value
    if (!taps && !locating.value && first && missing.value[1]) await load(1, first)
  }
  /** Finds the user's location and chooses the regions there, unless he has tapped a region meanwhile. */
  async function find() {
    const tapsBefore = taps
    try {
      position.value = await getLocation()
      locating.value = true
      const place = await accepted(locate(position.value))
      located.value = place?.districts ?? []
      if (tapsBefore !== taps) return
      clear(0)
      await Promise.all([
        provinces(),
        ...located.value.slice(0, depth - 1).map((region, level) => load(level + 1, region)),
      ])
      if (tapsBefore !== taps) return
      // The columns are handled from the province down, because whether a region can be chosen depends on the regions above it.
      columns.value.forEach((list, level) => {
        chosen.value[level] = list.findIndex(
          region => region.name === located.value[level]?.name && !isTaken(level, region),
        )
      })
    } catch (failure) {
      void start()
      throw failure
    } finally {
      locating.value = false
    }
  }
  return {
    columns,
    chosen,
    missing,
    regions,
    position,
    located,
    locating,
    provinces,
    start,
    choose,
    show,
    reset,
    find,
    isTaken,
  }
}
export type Regions = ReturnType<typeof useRegions>
