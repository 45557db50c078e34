type Listener = (...event: never[]) => void

/** Base class for the objects of the phone that send events, such as the player. The app listens to an event by its name. */
export class EventEmitter {
  #listeners = new Map<string, Set<Listener>>()
  addEventListener(name: string, listener: Listener) {
    if (!this.#listeners.has(name)) this.#listeners.set(name, new Set())
    this.#listeners.get(name)!.add(listener)
  }
  removeEventListener(name: string, listener: Listener) {
    this.#listeners.get(name)?.delete(listener)
  }
  fire(name: string, ...event: unknown[]) {
    ;[...(this.#listeners.get(name) ?? [])].forEach(listener => listener(...(event as never[])))
  }
}

const { port1, port2 } = new MessageChannel()
const queue: (() => void)[] = []
port1.onmessage = () => queue.shift()!()
/** Runs a function after the current task. Several functions run in the order of their calls, which `setTimeout` doesn't guarantee. */
export function runLater(run: () => void) {
  queue.push(run)
  port2.postMessage(0)
}

/** Events of the app as a whole: the user leaves it or returns to it, or one of its pages sends a message. */
export const appEvents = new EventEmitter()
document.addEventListener('visibilitychange', () =>
  appEvents.fire(document.visibilityState === 'visible' ? 'resume' : 'pause'),
)
/** To be called when another app opens above the app, such as WeChat. */
export const leaveApp = () => appEvents.fire('pause')
/** To be called when the user comes back from another app. */
export const comeBack = () => appEvents.fire('resume')
/**
 * Events of the phone's keys, such as "backbutton". The simulated phone has no keyboard on its screen, so the functions for that keyboard
 * do nothing.
 */
export const keyEvents = Object.assign(new EventEmitter(), { showSoftKeybord() {}, hideSoftKeybord() {} })
