import { computed, reactive, ref } from 'vue'
import { SortDirection } from '@/components/filters/useSort'
import type { EceListQuery } from '@/api/essays/study'

const labels = { zonghe: '综合', item: '时间', heat: '热度', quanwei: '权威性' }
type SortKey = keyof typeof labels
const types = { zonghe: '', item: 1, heat: 2, quanwei: 3 } as const

/**
 * The order of a list of golden sentences (金句), for example by time or by popularity. Each order is descending at first. A tap on the
 * current order reverses its direction, and each order keeps its own direction.
 */
export function useMaterialSort() {
  const active = ref<SortKey>('zonghe')
  const directions = reactive<Record<SortKey, SortDirection>>({
    zonghe: SortDirection.down,
    item: SortDirection.down,
    heat: SortDirection.down,
    quanwei: SortDirection.down,
  })
  return {
    active,
    keys: computed(() =>
      (Object.keys(labels) as SortKey[]).map(id => ({
        id,
        label: labels[id],
        ...(id !== 'zonghe' && { direction: directions[id] }),
      })),
    ),
    choose(key: SortKey) {
      if (key === active.value)
        directions[key] = directions[key] === SortDirection.down ? SortDirection.up : SortDirection.down
      active.value = key
    },
    order(): Pick<EceListQuery, 'sortType' | 'orderBy'> {
      const sortType = types[active.value]
      if (!sortType) return { sortType, orderBy: '' }
      return { sortType, orderBy: directions[active.value] === SortDirection.down ? 'DESC' : 'ASC' }
    },
  }
}
