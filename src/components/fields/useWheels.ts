import { ref } from 'vue'
import { useLayer } from '@/utils/pages/layers'

/** The kit's picker behind a ref, which going back closes. */
export function useWheels() {
  const wheels = ref<{ open: () => void; close: () => void }>()
  const shows = ref(false)
  useLayer(
    () => shows.value,
    () => wheels.value!.close(),
  )
  return { wheels, shows, open: () => wheels.value!.open() }
}
