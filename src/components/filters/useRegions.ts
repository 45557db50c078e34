import { computed, ref } from 'vue'
import type { LocatedRegions } from '@/api/account/address'
import type { RegionDistrict } from '@/api/home/home'
import { getLocation, type Position } from '@/utils/phone/location'
import type { ApiResponse } from '@/utils/calls/request'
import { tell } from '@/utils/state/toast'

interface Options {
  /** Columns, from the province down. */
  levels: 3 | 4
  /** How many of them the position fills; the user chooses the rest. */
  depth?: number
  /** The regions below one; without one the provinces. */
  children: (parent?: RegionDistrict) => Promise<ApiResponse<RegionDistrict[]>>
  /** The regions that a position lies in. */
  locate: (place: Position) => Promise<ApiResponse<LocatedRegions>>
  /** Regions that cannot be chosen. */
  isTaken?: (level: number, region: RegionDistrict) => boolean
  /** Every column has a choice: where the user has made none, its first region. */
  complete?: boolean
}

/** The administrative regions, column by column: what each offers and which one is chosen (-1: none). */
export function useRegions({ levels, depth = levels, children, locate, isTaken = () => false, complete }: Options) {
  const columns = ref<RegionDistrict[][]>(Array.from({ length: levels }, () => []))
  /** The first province counts as chosen until the position or a tap says otherwise. */
  const chosen = ref<number[]>(columns.value.map((_, level) => (level ? -1 : 0)))
  /** Columns whose regions are not loaded: at first the cities of the first province. */
  const missing = ref<boolean[]>(columns.value.map((_, level) => level === 1))
  const position = ref<Position>()
  const located = ref<RegionDistrict[]>([])
  const locating = ref(false)
  const requests = columns.value.map(() => 0)
  let taps = 0

  const regions = computed(() => chosen.value.map((index, level) => columns.value[level]![index]))

  /** Resolves with the failure, if there was one and no newer request has taken over. */
  async function load(level: number, parent?: RegionDistrict) {
    const request = ++requests[level]!
    missing.value[level] = true
    const answer = await children(parent).catch((failure: unknown) => ({ code: 0, data: null, failure }))
    if (request !== requests[level]) return
    if (answer.code !== 200) return 'failure' in answer ? answer.failure : answer
    columns.value[level] = answer.data ?? []
    missing.value[level] = false
  }
  let asking: Promise<unknown> | undefined
  /** Asks for the provinces while there are none. */
  async function provinces() {
    if (!columns.value[0]!.length)
      await (asking ??= load(0).finally(() => {
        asking = undefined
      }))
  }
  void provinces()

  /** Empties the columns below a level. */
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
    const mine = ++taps
    clear(level)
    chosen.value[level] = index
    if (level + 1 === levels) return
    const failure = await load(level + 1, region)
    if (failure) tell(failure)
    else if (complete && mine === taps && columns.value[level + 1]!.length) await choose(level + 1, 0)
  }
  /** Goes to a region, named from its province down. */
  async function show(names: string[]) {
    await provinces()
    for (const [level, name] of names.entries()) {
      const index = columns.value[level]!.findIndex(region => region.name === name)
      if (index < 0) return
      await choose(level, index)
      if (chosen.value[level] !== index) return // it is taken, or the user was faster
    }
  }
  function reset() {
    taps++
    clear(0)
    chosen.value[0] = -1
  }
  /** Shows the first province until the phone is found. */
  async function start() {
    await provinces()
    const [first] = regions.value
    if (!taps && !locating.value && first && missing.value[1]) await load(1, first)
  }
  /** Chooses the regions around the phone, unless the user was faster. */
  async function find() {
    const before = taps
    try {
      position.value = await getLocation()
      locating.value = true
      const answer = await locate(position.value)
      if (answer.code !== 200) throw answer
      located.value = answer.data?.districts ?? []
      if (before !== taps) return
      clear(0)
      await Promise.all([
        provinces(),
        ...located.value.slice(0, depth - 1).map((region, level) => load(level + 1, region)),
      ])
      if (before !== taps) return
      // one after the other: whether a region is taken depends on those above it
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
