import { ref } from 'vue'
import { closeOnBack } from '@/utils/pages/layers'

/** Opens a picker of the UI library through a `ref`, and makes going back close it. */
export function usePickerClosedByBack() {
  const wheels = ref<{ open: () => void; close: () => void }>()
  const shows = ref(false)
  closeOnBack(
    () => shows.value,
    () => wheels.value!.close(),
  )
  return { wheels, shows, open: () => wheels.value!.open() }
}
