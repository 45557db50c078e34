import { computed, ref, watch, type Ref } from 'vue'
import { administrativeRegion, autoAddressCode } from '@/api/home/home'
import { getNearbyFilter } from './nearby'
import { useRegions } from './useRegions'

export interface RegionChoice {
  /** The region filter as fields that the list adds to its request. */
  service: Record<string, unknown>
  /** The text of the button that opens the region filter. */
  title: string
}
export interface RegionFilter {
  /** The names of the request's fields for the codes of province, city and district. */
  codeKeys: [string, string, string]
  /**
   * The text of the filter's button when no region is chosen. Without this text, 重置 only resets the choice in the sheet, and the list keeps
   * its filter until the user confirms.
   */
  emptyTitle?: string
  /** The user can also choose a distance around himself, such as 5 km. At first, the list is limited to the user's city. */
  nearby?: boolean
}
const HONG_KONG = '810000'

/** The region filter of a list. While `hongKong` is true, the list shows Hong Kong, and the user's own city doesn't replace it. */
export function useRegionFilter(
  { codeKeys, emptyTitle, nearby }: RegionFilter,
  choice: Ref<RegionChoice>,
  hongKong: Ref<boolean>,
) {
  const regions = useRegions({
    levels: 3,
    depth: nearby ? 2 : 3,
    children: parent => administrativeRegion({ code: parent?.code ?? '' }),
    locate: autoAddressCode,
  })
  const city = computed(() => regions.located.value[1])
  /** Whether the user can choose a distance around himself: only if his location was found when the page opened. */
  const hasNearby = ref(false)
  /**
   * Whether a region has been chosen, so that the user's city doesn't replace it. The page may have chosen one before this filter was
   * created.
   */
  let hasChosen = !!choice.value.title

  function choose(next: RegionChoice) {
    hasChosen = true
    choice.value = next
  }
  const inCity = () => ({ service: { [codeKeys[1]]: city.value!.code }, title: city.value!.name })
  const startInCity = () => {
    if (nearby && city.value) choice.value = inCity()
  }
  let locating: Promise<void> | undefined
  /** Finds the user's location, once. It resolves even if the location can't be found. */
  const locate = () =>
    (locating ??= regions.find().then(
      () => {
        hasNearby.value = !!nearby
        if (!hasChosen) startInCity()
      },
      () => {
        if (!nearby) locating = undefined
      },
    ))
  /** To be called when the picker opens. Finds the user's location, unless a region is chosen already. */
  const open = async () => {
    if (!Object.keys(choice.value.service).length) await locate()
  }

  async function chooseHongkong() {
    await regions.provinces()
    const index = regions.columns.value[0]!.findIndex(({ code }) => code === HONG_KONG)
    if (index >= 0 && regions.chosen.value[0] !== index) await regions.choose(0, index)
  }
  watch(
    hongKong,
    on => {
      if (!on) return
      hasChosen = true
      chooseHongkong()
    },
    { immediate: true },
  )

  function confirm() {
    const chosen = regions.regions.value
    choose({
      service: Object.fromEntries(codeKeys.map((key, level) => [key, chosen[level]?.code ?? null])),
      title: chosen.filter(Boolean).pop()?.name ?? emptyTitle ?? '',
    })
  }
  const reset = () => emptyTitle !== undefined && choose({ service: {}, title: emptyTitle })

  /** Limits the list to some kilometres around the user, or with 0 to his city. Returns false if his location can't be found. */
  async function near(distance: number) {
    const service = distance ? await getNearbyFilter(distance, regions.position.value) : undefined
    if (distance && !service) return false
    choose(service ? { service, title: `${distance}km` } : inCity())
    regions.reset()
    return true
  }
  return { regions, city, hasNearby, locate, open, startInCity, chooseHongkong, confirm, reset, near }
}
