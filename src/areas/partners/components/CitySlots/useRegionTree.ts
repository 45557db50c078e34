import { type RegionDistrict, autoAddressCode } from '@/api/home/home'
import { type RegionNode, getAdress } from '@/api/partners/programme'
import { useRegions } from '@/components/filters/useRegions'
import { toast } from '@/utils/state/toast'
import { choiceOf, WHOLE } from './citySlot'

/** The country's regions, which come all at once. Each column has a choice; among the districts that is at first the whole city. */
export function useRegionTree() {
  const below = new Map<string, RegionDistrict[]>()
  function keep(nodes: RegionNode[], level = 0): RegionDistrict[] {
    return nodes.map(({ name, addressCode: code, children }) => {
      const regions = keep(children ?? [], level + 1)
      below.set(code, level === 1 ? [WHOLE, ...regions] : regions)
      return { code, name }
    })
  }
  const regions = useRegions({
    levels: 3,
    complete: true,
    locate: autoAddressCode,
    async children(parent) {
      if (parent) return { code: 200, data: below.get(parent.code) ?? [], message: '' }
      const answer = await getAdress({ pId: 0 })
      return { ...answer, data: keep(answer.data ?? []) }
    },
  })

  /** What is chosen, or nothing after saying what is missing. */
  function chosen() {
    const [province, city, district] = regions.regions.value
    if (!province || (!city && regions.columns.value[1]!.length)) return toast(province ? '请选择城市' : '请选择省份')
    return choiceOf([province, city, district])
  }
  /** Opens at a region, or at the first one. */
  const show = async (text = '') => {
    await regions.provinces()
    if (text) await regions.show(text.split('-'))
    else if (regions.columns.value[0]!.length) await regions.choose(0, 0)
  }
  return { regions, chosen, show }
}
