export { storeStateCallback } from './callbacks'
export { filter, typeUtil } from './records'
export { sleep, throttleBoth as throttle } from './timing'
