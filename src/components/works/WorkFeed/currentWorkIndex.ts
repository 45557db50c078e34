import type { FeedWork } from '@/services/works/feedWork'

type Works = Pick<FeedWork, 'id'>[]

/**
 * Returns the index of the current work after the list has changed. If this work is no longer in the list, returns the index of the next
 * work that still is, or else of the previous one. Returns 0 if the list contains only new works.
 */
export function findCurrentWorkIndex(works: Works, before: Works, current: number) {
  const places = new Map(works.map(({ id }, place) => [String(id), place]))
  const nearest = [...before.slice(current), ...before.slice(0, current).reverse()]
  return nearest.map(({ id }) => places.get(String(id))).find(place => place !== undefined) ?? 0
}
