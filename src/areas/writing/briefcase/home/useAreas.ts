import { ref } from 'vue'
import { onLogin } from '@/services/session/signals'
import { inBackground } from '@/utils/calls/request'
import { type OdAreaNode, type OdDepartment, queryDepartLevel, queryEreaLevel } from '@/api/writing/briefcase'
import { failWith, ignoreFailure } from '@/utils/calls/reportFault'

/** The whole country, followed by its provinces. */
const areas = ref<OdAreaNode[]>([])
/** The departments of the central government. */
const departments = ref<OdDepartment[]>([])
let loading: Promise<void> | undefined

async function request() {
  if (!areas.value.length) {
    const { code, data } = await queryEreaLevel()
    const country = code === 200 && data?.[0]
    if (!country) return
    areas.value = [{ ...country, odAreas: [] }, ...(country.odAreas ?? [])]
  }
  const answer = await queryDepartLevel({ id: areas.value[0]!.id! }, inBackground).catch(ignoreFailure)
  if (answer?.code === 200) departments.value = answer.data ?? []
}
function load() {
  if (areas.value.length && departments.value.length) return
  loading ??= request()
    .catch(failWith('地区加载失败，请重试'))
    .finally(() => {
      loading = undefined
    })
  return loading
}

/** The areas and departments on which a document can be based. They load once for all pages. */
export function useAreas() {
  const start = () => load()?.catch(ignoreFailure)
  start()
  onLogin(start)
  return { areas, departments, load }
}
