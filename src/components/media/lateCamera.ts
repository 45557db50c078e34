import { defineAsyncComponent } from 'vue'

/** `takeCamera`, whose code comes with the first tap on it: few who open the app need it. */
export const takeCamera = defineAsyncComponent(
  // eslint-disable-next-line no-restricted-syntax -- in a component that waits for it, it works on the phone, too
  async () => (await import('./takeCamera.vue')).default,
)
