import { getLocation, type Position } from '@/utils/phone/location'
import { tell } from '@/utils/state/toast'

/** What a list asks for to stay within some kilometres of the phone; nothing, after saying so, while nobody knows where it is. */
export async function within(kilometres: number, known?: Position) {
  try {
    const { latitude, longitude } = known ?? (await getLocation())
    return { latitude, longitude, searchScope: kilometres * 1000 }
  } catch (failure) {
    tell(failure)
  }
}
