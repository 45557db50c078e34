import { last, sortBy } from 'es-toolkit'
import { reactive } from 'vue'
import type { Id } from '@/utils/text/id'
import type { FeedWork } from './feedWork'

/** The fields of a work that the app changes without loading the work again, such as the user's like. */
export type WorkChanges = Partial<Omit<FeedWork, 'id' | 'author' | 'isAttention'>>
export interface WorkIds {
  id: Id
  /** The id with which the work viewer shows the work, if it differs from `id`. */
  workId?: Id
  /** Tells two works apart that have the same id because they come from different services. */
  author?: { id?: Id }
}

/**
 * What the user has changed since he opened the app: his likes and collections, and whom he follows. `showUserChanges` makes a loaded work
 * read its state from here, so a change appears in all places that show the work or its author.
 */
const changes = reactive(new Map<string, { value: unknown; at: number }>())
const WORK_FIELDS = [
  'isPraise',
  'praiseNum',
  'isCollection',
  'collectNum',
  'commentNum',
  'shareNum',
  'isPrivate',
] as const satisfies (keyof WorkChanges)[]

/** An answer that arrives within this time (ms) after a change may have been sent before the change. Then it contains the former state. */
const SLOWEST_ANSWER = 10_000

/**
 * Stores a change.
 *
 * @param hasFailed Whether this is the former state, because the request has failed. The platform may have made the change all the same, so
 *   works that load from now on show the platform's answer.
 */
const store = (key: string, value: unknown, hasFailed = false) =>
  changes.set(key, { value, at: Date.now() - (hasFailed ? SLOWEST_ANSWER : 0) })
export function storeWorkChanges({ id, workId = id, author }: WorkIds, fields: WorkChanges, hasFailed?: boolean) {
  for (const [field, value] of Object.entries(fields))
    for (const key of new Set([id, workId])) store(`${field}/${key}/${author?.id ?? ''}`, value, hasFailed)
}
export const storeFollow = (author: Id, isFollowed: boolean, hasFailed?: boolean) =>
  store(`isAttention/${author}`, isFollowed, hasFailed)
export const forgetUserChanges = () => changes.clear()

/**
 * Makes a row show what the user changes about its work and the work's author, wherever he does so. To be called when the row has arrived
 * from the platform. It changes the row itself, and returns it.
 */
export function showUserChanges<Row extends object>(row: Row, { id, workId = id, author }: WorkIds) {
  const loadedAt = Date.now() - SLOWEST_ANSWER
  function define(field: string, keys: string[]) {
    const loaded = (row as Record<string, unknown>)[field]
    Object.defineProperty(row, field, {
      enumerable: true,
      configurable: true,
      get() {
        const newer = keys.flatMap(key => changes.get(`${field}/${key}`) ?? []).filter(change => change.at > loadedAt)
        return newer.length ? last(sortBy(newer, ['at']))!.value : loaded
      },
    })
  }
  const keys = [id, workId].map(key => `${key}/${author?.id ?? ''}`)
  for (const field of WORK_FIELDS) define(field, keys)
  define('isAttention', [String(author?.id)])
  return row
}
