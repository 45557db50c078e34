import { ref } from 'vue'
import { onLogin } from '@/services/session/signals'
import { silent } from '@/utils/calls/request'
import { type OdAreaNode, type OdDepartment, queryDepartLevel, queryEreaLevel } from '@/api/writing/briefcase'

/** The whole country, then its provinces. */
const areas = ref<OdAreaNode[]>([])
/** Of the whole country. */
const departments = ref<OdDepartment[]>([])
let loading: Promise<void> | undefined

async function ask() {
  if (!areas.value.length) {
    const { code, data } = await queryEreaLevel()
    const country = code === 200 && data?.[0]
    if (!country) return
    areas.value = [{ ...country, odAreas: [] }, ...(country.odAreas ?? [])]
  }
  const { code, data } = await queryDepartLevel({ id: areas.value[0]!.id! }, silent)
  if (code === 200) departments.value = data ?? []
}
function load() {
  if (areas.value.length && departments.value.length) return
  loading ??= ask()
    .catch(() => {})
    .finally(() => {
      loading = undefined
    })
  return loading
}

/** Where a document may come from: loaded once, for all pages. */
export function useAreas() {
  load()
  onLogin(load)
  return { areas, departments, load }
}
