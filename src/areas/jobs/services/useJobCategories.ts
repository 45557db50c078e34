import { type JobCategory, children, getJobClassification } from '@/api/jobs'
import { tellUser } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'

/**
 * The categories of positions, in two levels. The lower categories of a category load when they are needed for the first time. With `all`,
 * both levels begin with 全部.
 */
export function useJobCategories(all?: boolean) {
  const allEntry = (): JobCategory[] => (all ? [{ id: '', title: '全部' }] : [])
  const top = useRecord(async () => {
    const answer = await getJobClassification()
    return { ...answer, data: answer.data && [...allEntry(), ...answer.data] }
  })
  const loadedChildren = new Map<JobCategory['id'], JobCategory[]>()
  /** Returns the lower categories of a category. When they can't be loaded, it shows a message to the user and returns undefined. */
  async function childrenOf({ id }: JobCategory) {
    if (id === '' || loadedChildren.has(id)) return loadedChildren.get(id) ?? allEntry()
    const answer = await children({ parentId: id })
    if (answer.code !== 200) return void tellUser(answer)
    loadedChildren.set(id, [...allEntry(), ...(answer.data ?? [])])
    return loadedChildren.get(id)
  }
  return { top, childrenOf }
}
