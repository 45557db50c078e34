type Listener = (...event: never[]) => void

/** What the phone tells its app by name. */
export class Events {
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
const waiting: (() => void)[] = []
port1.onmessage = () => waiting.shift()!()
/** Runs after the present task, in order: timers may overtake each other. */
export function later(run: () => void) {
  waiting.push(run)
  port2.postMessage(0)
}

/** The app as a whole: front and background, network, messages of its pages. */
export const app = new Events()
document.addEventListener('visibilitychange', () =>
  app.fire(document.visibilityState === 'visible' ? 'resume' : 'pause'),
)
/** The phone's keys. */
export const key = Object.assign(new Events(), { showSoftKeybord() {}, hideSoftKeybord() {} })
