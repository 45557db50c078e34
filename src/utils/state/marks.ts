import { last, sortBy } from 'es-toolkit'
import { reactive, toRaw, watch, type WatchSource } from 'vue'

/**
 * The name of a mark, such as `service/71`. A mark is what the user has set on a thing with a tap: a like, a star, a follow or a
 * subscription. The name begins with the kind of the thing, because a service and a work can have the same id.
 */
export type MarkedThing =
  `${'app' | 'author' | 'content' | 'material' | 'package' | 'service' | 'text' | 'work'}/${string}`
/** For each field of a row, the mark that it shows. With several marks, the field shows the one that was changed last. */
type MarksOfRow = Record<string, MarkedThing | MarkedThing[]>

/**
 * The marks that the user has changed since he opened the app, such as his likes, stars and subscriptions, and how many users have set the
 * same mark. Rows read them from here, so a change appears in all places that show the thing.
 */
const marks = reactive(new Map<MarkedThing, { value: unknown; at: number }>())
export const forgetMarks = () => marks.clear()

/** An answer that arrives within this time (ms) after a change may have been sent before the change. Then it contains the former state. */
const SLOWEST_ANSWER = 10_000

let isRestoring = false
/** Changes a mark in all places that show it. */
export function setMark(mark: MarkedThing, value: unknown) {
  if (isRestoring && !marks.has(mark)) return // another user has signed in meanwhile
  marks.set(mark, { value, at: Date.now() - (isRestoring ? SLOWEST_ANSWER : 0) })
}

/**
 * Changes fields of a row while the request for this change is on its way. Returns a function that restores the former state after a
 * failure. The platform may have made the change all the same, so rows that load from then on show the platform's answer.
 */
export function changeUntilAnswered<Row extends object>(row: Row, changes: Partial<Row>) {
  const formerState = Object.fromEntries(Object.keys(changes).map(field => [field, row[field as keyof Row]]))
  Object.assign(row, changes)
  return () => {
    isRestoring = true
    Object.assign(row, formerState)
    isRestoring = false
  }
}

/**
 * Connects fields of a row with the user's marks. Assign to such a field to change the mark in all places that show it. A copy of the row,
 * such as `{ ...row }`, isn't connected. Returns the row.
 */
export function showMarks<Row extends object>(row: Row, marksOfRow: MarksOfRow) {
  const loadedAt = Date.now() - SLOWEST_ANSWER
  for (const [field, mark] of Object.entries(marksOfRow)) {
    const loaded = row[field as keyof Row]
    const names = [mark].flat()
    Object.defineProperty(row, field, {
      enumerable: true,
      configurable: true,
      get() {
        const newer = names.flatMap(name => marks.get(name) ?? []).filter(({ at }) => at > loadedAt)
        return newer.length ? last(sortBy(newer, ['at']))!.value : loaded
      },
      set: value => names.forEach(name => setMark(name, value)),
    })
  }
  return row
}

/** Connects a loaded record, or all rows of a list, with the user's marks, also after the next loading. See `showMarks`. */
export const useMarks = <Row extends object>(
  source: WatchSource<Row | Row[] | undefined>,
  marksOf: (row: Row) => MarksOfRow,
) =>
  void watch(
    source,
    rows => {
      for (const row of [rows ?? []].flat() as Row[]) showMarks(toRaw(row), marksOf(row))
    },
    { immediate: true, flush: 'sync' },
  )

/** Returns the marks for several fields of rows about the same thing. */
export const marksOfFields = (fields: string[], ...things: MarkedThing[]): MarksOfRow =>
  Object.fromEntries(fields.map(field => [field, things.map((thing): MarkedThing => `${thing}/${field}`)]))
