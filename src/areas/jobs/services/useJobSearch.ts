import { computed, nextTick, ref, watch } from 'vue'
import { type JobCategory, type JobFilter, type JobListItem, recommendJob } from '@/api/jobs'
import { usePagedList } from '@/components/pages/usePagedList'
import type { RegionChoice } from '@/components/filters/useRegionFilter'
import type { JobChoices } from './jobOptions'

/** Positions in Hong Kong are a category of their own. */
export const HONG_KONG = '10220'

/** A category, and one below it; empty ids stand for all. */
export interface JobCategoryChoice {
  parent?: Pick<JobCategory, 'id' | 'title'>
  child?: Pick<JobCategory, 'id' | 'title'>
}

/** What one looks for among the positions, and those that were found. It outlives the panes that show it. `everyCategory` is sent where no category is chosen. */
export function useJobSearch(everyCategory: '' | null = '') {
  const region = ref<RegionChoice>({ service: {}, title: '' })
  /** The user looks for positions in Hong Kong, where the phone's own city must not narrow the list. */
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
    load: (page, limit, asked) => recommendJob({ ...asked, page, limit }),
    query,
    key: ({ productId }: JobListItem) => productId,
  })

  /** Waits a moment for the phone's city before the first load. */
  let waiting = true
  let shown = false
  const load = async () => void (!waiting && shown && (await list.reload()))
  async function begin() {
    await nextTick() // a city that was found is a change, which loads by itself
    if (!waiting) return
    waiting = false
    await load()
  }
  function reload() {
    shown = true
    if (waiting) setTimeout(begin, 3000)
    return load()
  }
  watch([region, category, choices, tab, word], ([now], [before]) => {
    if (now !== before) waiting = false
    void load()
  })

  function choose(next: JobCategoryChoice) {
    category.value = next
    if (String(next.parent?.id) !== HONG_KONG) return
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
