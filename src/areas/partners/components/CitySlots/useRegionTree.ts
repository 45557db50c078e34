import { type RegionDistrict, autoAddressCode } from '@/api/home/home'
import { type RegionNode, getAdress } from '@/api/partners/programme'
import { useRegions } from '@/components/filters/useRegions'
import { toast } from '@/utils/state/toast'
import { districtChoiceOf, WHOLE_CITY } from './citySlot'

/**
 * The columns of the chooser for regions. The platform sends the regions of the whole country in one answer. In the column of the
 * districts, the whole city is the first option.
 */
export function useRegionTree() {
  const childrenByCode = new Map<string, RegionDistrict[]>()
  function addChildren(nodes: RegionNode[], level = 0): RegionDistrict[] {
    return nodes.map(({ name, addressCode: code, children }) => {
      const regions = addChildren(children ?? [], level + 1)
      childrenByCode.set(code, level === 1 ? [WHOLE_CITY, ...regions] : regions)
      return { code, name }
    })
  }
  const regions = useRegions({
    levels: 3,
    complete: true,
    locate: autoAddressCode,
    async children(parent) {
      if (parent) return { code: 200, data: childrenByCode.get(parent.code) ?? [], message: '' }
      const answer = await getAdress({ pId: 0 })
      return { ...answer, data: addChildren(answer.data ?? []) }
    },
  })

  /** Returns the selected region. When the province or the city is missing, it tells the user so and returns undefined. */
  function chosen() {
    const [province, city, district] = regions.regions.value
    if (!province || (!city && regions.columns.value[1]!.length)) return toast(province ? '请选择城市' : '请选择省份')
    return districtChoiceOf([province, city, district])
  }
  /** Selects the region whose names `text` contains, joined by "-". Without `text`, it selects the first province. */
  const show = async (text = '') => {
    await regions.provinces()
    if (text) await regions.show(text.split('-'))
    else if (regions.columns.value[0]!.length) await regions.choose(0, 0)
  }
  return { regions, chosen, show }
}
