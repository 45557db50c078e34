/**
 * Removes from the browser's JavaScript what the engines of phones lack. Android runs the app's logic in an old engine, even on a new
 * phone.
 */
import { reportRefusal } from './refusals'
import { isIphone } from './system'

declare const JS_GLOBALS: string[]

/** Global variables of the JavaScript language that the engines of phones lack. */
const missingGlobals = ['AggregateError', 'FinalizationRegistry', 'Intl', 'WeakRef', 'WebAssembly']

type Scope = typeof globalThis
/**
 * Removes the functions that are newer than ES2020 from a window. The app's logic and the code of the simulated phone share a window, so
 * this code can't use them either. Each page of the app has a window of its own.
 */
export function removeNewFunctions({ Array, Map, Object, Promise, Reflect, Set, String }: Scope) {
  const iteratorPrototype = Object.getPrototypeOf(Object.getPrototypeOf(Array.from([]).values())) as object
  const missingFunctions: [owner: object, names: string][] = [
    [iteratorPrototype, 'drop every filter find flatMap forEach map reduce some take toArray'],
    [Array, 'fromAsync'],
    [Array.prototype, 'at findLast findLastIndex toReversed toSorted toSpliced with'],
    [Map, 'groupBy'],
    [Object, 'groupBy hasOwn'],
    [Promise, 'any try withResolvers'],
    [Set.prototype, 'difference intersection isDisjointFrom isSubsetOf isSupersetOf symmetricDifference union'],
    [String.prototype, 'at isWellFormed replaceAll toWellFormed'],
  ]
  for (const [owner, names] of missingFunctions)
    for (const name of names.split(' ')) Reflect.deleteProperty(owner, name)
}

/** The texts with a "-" that an iPhone can read as a date, such as "2024-01-31" and "2024-01-31T10:00:00". */
const readableDate = /^\d{4}(-\d\d(-\d\d(T\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d:?\d\d)?)?)?)?$/
/** An iPhone can't read dates such as "2024-01-31 10:00" and "2024-1-31". They become an invalid date. */
function readDate(text: unknown) {
  if (typeof text !== 'string' || !/^\s*\d+-/.test(text) || readableDate.test(text)) return text
  reportRefusal(`the date ${text}`)
  return NaN
}
const iphoneDate = new Proxy(Date, {
  construct: (target, values: unknown[], newTarget) =>
    Reflect.construct(target, values.length === 1 ? [readDate(values[0])] : values, newTarget) as Date,
  get: (target, name) =>
    name === 'parse'
      ? (text: string) => new Date(readDate(text) as string).getTime()
      : (Reflect.get(target, name) as unknown),
})

/** Returns the global variables of the engine that runs the app's logic. */
export function createEngine(): Record<string, unknown> {
  removeNewFunctions(window)
  const names = JS_GLOBALS.filter(name => !missingGlobals.includes(name))
  return {
    ...Object.fromEntries(names.map(name => [name, window[name as never]])),
    ...(isIphone && { Date: iphoneDate }),
  }
}
