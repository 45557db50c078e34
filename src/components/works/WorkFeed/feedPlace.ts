import type { FeedWork } from '@/services/works/feedWork'

type Works = Pick<FeedWork, 'id'>[]

/** Where the work that one looked at stands after the list has changed. When it has gone, the next one that is still there takes its place; a list of other works begins at its first. */
export function placeIn(works: Works, before: Works, current: number) {
  const places = new Map(works.map(({ id }, place) => [String(id), place]))
  const nearest = [...before.slice(current), ...before.slice(0, current).reverse()]
  return nearest.map(({ id }) => places.get(String(id))).find(place => place !== undefined) ?? 0
}
