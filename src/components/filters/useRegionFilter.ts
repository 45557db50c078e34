import { computed, ref, watch, type Ref } from 'vue'
import { administrativeRegion, autoAddressCode } from '@/api/home/home'
import { within } from './nearby'
import { useRegions } from './useRegions'

export interface RegionChoice {
  /** What the list asks for. */
  service: Record<string, unknown>
  /** What the list's region entry says. */
  title: string
}
export interface RegionFilter {
  /** How the list names the codes of province, city and district. */
  codeKeys: [string, string, string]
  /** The entry's text without a region; absent, a reset waits for the confirmation. */
  emptyTitle?: string
  /** Offers some kilometres around the phone too; the list starts in the user's city. */
  nearby?: boolean
}
const HONG_KONG = '810000'

/** A list's choice of region. While `hongKong` is set it shows Hong Kong, and the phone's city does not come in between. */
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
  /** Only a phone that was found at the start has the row of distances. */
  const hasNearby = ref(false)
  /** The phone's city does not replace a choice; the host may have made one before this picker was there. */
  let decided = !!choice.value.title

  function choose(next: RegionChoice) {
    decided = true
    choice.value = next
  }
  const inCity = () => ({ service: { [codeKeys[1]]: city.value!.code }, title: city.value!.name })
  const startInCity = () => {
    if (nearby && city.value) choice.value = inCity()
  }
  let locating: Promise<void> | undefined
  /** Looks for the phone, once. It resolves also when the phone is not found. */
  const locate = () =>
    (locating ??= regions.find().then(
      () => {
        hasNearby.value = !!nearby
        if (!decided) startInCity()
      },
      () => {
        if (!nearby) locating = undefined
      },
    ))
  /** Lists that begin without the phone's place look for it when the picker opens, as long as no region is chosen. */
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
      decided = true
      chooseHongkong()
    },
    { immediate: true },
  )

  function confirm() {
    const chosen = regions.regions.value
    choose({
      service: Object.fromEntries(codeKeys.map((key, level) => [key, chosen[level]?.code ?? null])),
      title: chosen.findLast(Boolean)?.name ?? emptyTitle ?? '',
    })
  }
  const reset = () => emptyTitle !== undefined && choose({ service: {}, title: emptyTitle })

  /** Kilometres around the phone, or 0 for its whole city. False while nobody knows where it is. */
  async function near(distance: number) {
    const service = distance ? await within(distance, regions.position.value) : undefined
    if (distance && !service) return false
    choose(service ? { service, title: `${distance}km` } : inCity())
    regions.reset()
    return true
  }
  return { regions, city, hasNearby, locate, open, startInCity, chooseHongkong, confirm, reset, near }
}
