import { debounce as debounced, delay, throttle as throttled } from 'es-toolkit'

export const sleep = delay

/** Runs at the first call and drops the calls within the wait. */
export const throttle = <Args extends unknown[]>(run: (...args: Args) => void, wait: number) =>
  throttled(run, wait, { edges: ['leading'] })

/** Runs once after a burst of calls, with the last arguments. */
export const debounce = <Args extends unknown[]>(run: (...args: Args) => void, wait = 300) => debounced(run, wait)

/** Tells each second how many have passed; a phone that has halted the app in between tells the right number too. Gives what ends it. */
export function everySecond(tell: (passed: number) => void) {
  const began = Date.now()
  const clock = setInterval(() => tell(Math.round((Date.now() - began) / 1000)), 1000)
  return () => clearInterval(clock)
}

/** Asks up to three times for what must not be lost; `ask` says whether it is done. */
export async function insist(ask: () => Promise<boolean>) {
  for (let tries = 0; tries < 3; tries++) {
    if (tries) await sleep(1000)
    if (await ask().catch(() => false)) return true
  }
  return false
}

/** Sends what does no harm twice until it is answered, for as long as it `stands`. */
export async function untilAnswered<Answer>(send: () => Promise<Answer>, stands: () => boolean) {
  while (stands()) {
    const answer = await Promise.race([send(), sleep(8000)]).catch(failure =>
      failure.code === 401 ? failure : undefined,
    )
    if (answer) return answer as Answer
    await sleep(1000)
  }
}

/** Runs actions one after the other, in the order in which they were asked for. */
export function inTurn() {
  let last: Promise<unknown> = Promise.resolve()
  return <Result>(action: () => Promise<Result>) => {
    const mine = last.then(action)
    last = mine.catch(() => {})
    return mine
  }
}
