import { computed, nextTick, ref, watch } from 'vue'
import { type JobCategory, type JobFilter, type JobListItem, recommendJob } from '@/api/jobs'
import { usePagedList } from '@/components/pages/usePagedList'
import type { RegionChoice } from '@/components/filters/useRegionFilter'
import type { JobChoices } from './jobOptions'

/** The id of the category for positions in Hong Kong. */
export const HONG_KONG_CATEGORY = '10220'

/** A category of positions and one of its lower categories. An empty id stands for all categories. */
export interface JobCategoryChoice {
  parent?: Pick<JobCategory, 'id' | 'title'>
  child?: Pick<JobCategory, 'id' | 'title'>
}

/**
 * A search for positions: the filters and the list of positions that match them. Both are kept when the component that shows them is
 * closed. `everyCategory` is the id that is sent when no category is chosen.
 */
export function useJobSearch(everyCategory: '' | null = '') {
  const region = ref<RegionChoice>({ service: {}, title: '' })
  /** Whether the user searches for positions in Hong Kong. If so, the list isn't limited to the city where the phone is. */
  const hongKong = ref(false)
  const category = ref<JobCategoryChoice>({})
  const choices = ref<JobChoices>({})
  const tab = ref(0)
  const word = ref('')

  const query = (): Omit<JobFilter, 'page' | 'limit'> => {
    const id = (key: keyof JobChoices) => choices.value[key]?.id ?? ''
    const { parent, child } = category.value
    return {
      type: (tab.value + 1) as 1 | 2 | 3,
      jobName: word.value,
      oneCategoryId: (!child?.id && parent?.id) || everyCategory,
      categoryId: child?.id ?? '',
      workExperience: id('workExperience'),
      workNature: id('workNature'),
      educationRequirement: id('educationRequirement'),
      jobTag: id('jobTag'),
      salaryId: id('salaryId'),
      benefits: String(id('benefits')),
      minSalary: '',
      maxSalary: '',
      salaryNegotiable: null,
      ...region.value.service,
    }
  }
  const list = usePagedList({
    load: (page, limit, filter) => recommendJob({ ...filter, page, limit }),
    query,
    key: ({ productId }: JobListItem) => productId,
  })

  /**
   * Whether the list of positions has not begun to load, because the app still looks for the phone's city. The list waits for 3 seconds at
   * most.
   */
  let isWaiting = true
  let isShown = false
  const load = async (from?: 'top') => void (!isWaiting && isShown && (await list.reload(from)))
  /** Starts the first load of the list. To be called when the search for the phone's city has ended. */
  async function begin() {
    await nextTick() // lets the watcher below run first: if the app has found the phone's city, the watcher loads the list for this city
    if (!isWaiting) return
    isWaiting = false
    await load()
  }
  function reload(from?: 'top') {
    isShown = true
    if (isWaiting) setTimeout(begin, 3000)
    return load(from)
  }
  watch([region, category, choices, tab, word], ([now], [before]) => {
    if (now !== before) isWaiting = false
    void load()
  })

  function choose(next: JobCategoryChoice) {
    category.value = next
    if (String(next.parent?.id) !== HONG_KONG_CATEGORY) return
    hongKong.value = true
    region.value = {
      service: { workProvince: '810000', workCity: null, workDistrict: null },
      title: '香港特别行政区',
    }
  }
  return {
    region,
    hongKong,
    category,
    title: computed(() => (category.value.parent?.id ? category.value.parent.title : '')),
    choices,
    tab,
    word,
    list: { ...list, reload },
    begin,
    choose,
  }
}
export type JobSearch = ReturnType<typeof useJobSearch>
