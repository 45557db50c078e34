import { ref } from 'vue'
import { myCredit } from '@/api/painting'
import { storedUser } from './session'

const points = ref<number>()
let owner: unknown

/** The points that the signed-in user can spend: one number for all pages, undefined until it is known. Whatever answer names a newer one sets it. */
export function useCredits() {
  const { userId } = storedUser()
  if (owner !== userId) points.value = undefined
  owner = userId

  async function refresh() {
    const { code, data } = await myCredit(undefined, { showToast: true })
    if (code === 200) points.value = Number(data?.usableAccount) || 0
  }
  return { points, refresh }
}
