import { expect, test, vi } from 'vitest'
import { callOtherApp } from '@/platform/otherApp'
import './uni'

type Step = 'leaves' | 'comes back' | 'gets an answer' | number
test.each<[string, Step[], string]>([
  ['an answer that arrives with the return', ['leaves', 'comes back', 'gets an answer'], 'answered'],
  ['a return without an answer', ['leaves', 'comes back', 1999], 'waiting'],
  ['two seconds without an answer, and a late one', ['leaves', 'comes back', 2000, 'gets an answer'], 'unanswered'],
  ['a question before the other app opens', ['leaves', 'comes back', 500, 'leaves', 60000], 'waiting'],
  ['a return that began before the call', ['comes back', 60000], 'waiting'],
])('a call to another app: %s', async (_, steps, end) => {
  vi.useFakeTimers()
  const listeners = { hide: new Set<() => void>(), show: new Set<() => void>() }
  Object.assign(uni, {
    onAppHide: (run: () => void) => listeners.hide.add(run),
    offAppHide: (run: () => void) => listeners.hide.delete(run),
    onAppShow: (run: () => void) => listeners.show.add(run),
    offAppShow: (run: () => void) => listeners.show.delete(run),
  })
  let state = 'waiting'
  let answer = (_: string) => {}
  void callOtherApp<string>(resolve => (answer = resolve)).then(result => (state = result ?? 'unanswered'))
  for (const step of steps) {
    if (typeof step === 'number') await vi.advanceTimersByTimeAsync(step)
    else if (step === 'gets an answer') answer('answered')
    else listeners[step === 'leaves' ? 'hide' : 'show'].forEach(run => run())
  }
  await vi.advanceTimersByTimeAsync(0)
  expect(state).toBe(end)
  expect(listeners.hide.size).toBe(end === 'waiting' ? 1 : 0)
})
