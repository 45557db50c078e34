import { type JobCategory, children, getJobClassification } from '@/api/jobs'
import { tell } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'

/** The categories of positions, and those below them, each asked for once. `all`: with an entry for everything on both levels. */
export function useJobCategories(all?: boolean) {
  const everything = (): JobCategory[] => (all ? [{ id: '', title: '全部' }] : [])
  const top = useRecord(async () => {
    const answer = await getJobClassification()
    return { ...answer, data: answer.data && [...everything(), ...answer.data] }
  })
  const known = new Map<JobCategory['id'], JobCategory[]>()
  async function childrenOf({ id }: JobCategory) {
    if (id === '' || known.has(id)) return known.get(id) ?? everything()
    const answer = await children({ parentId: id })
    if (answer.code !== 200) return void tell(answer)
    known.set(id, [...everything(), ...(answer.data ?? [])])
    return known.get(id)
  }
  return { top, childrenOf }
}
