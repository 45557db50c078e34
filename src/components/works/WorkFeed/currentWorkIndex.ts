import type { FeedWork } from '@/services/works/feedWork'

type Works = Pick<FeedWork, 'id'>[]

/**
 * Returns the index of the current work after the list has changed. If this work has gone, it is the index of the next one that is still in
 * the list. In a list of other works it is 0.
 */
export function findCurrentWorkIndex(works: Works, before: Works, current: number) {
  const places = new Map(works.map(({ id }, place) => [String(id), place]))
  const nearest = [...before.slice(current), ...before.slice(0, current).reverse()]
  return nearest.map(({ id }) => places.get(String(id))).find(place => place !== undefined) ?? 0
}
