import type { RecommendSettings } from '@/api/library/reader'

export const sources = ['location', 'search', 'follow'] as const
export type Switch = 'isOpen' | (typeof sources)[number]

const all = (on: 0 | 1): RecommendSettings => ({ isOpen: on, location: on, search: on, follow: on, richness: on })
/** The settings after a tap. The first switch turns all others on or off, and is on while any of them is. */
export function flipped(settings: RecommendSettings, name: Switch): RecommendSettings {
  const on = settings[name] === 1
  if (name === 'isOpen') return all(on ? 0 : 1)
  const next = { ...settings, [name]: on ? 0 : 1, richness: 1 as const }
  return { ...next, isOpen: sources.some(source => next[source] === 1) ? 1 : 0 }
}
/** The settings as the platform stores them: all sources are off when recommendations are; a missing field means off. */
export function shownSettings({ isOpen, location, search, follow, richness }: RecommendSettings): RecommendSettings {
  const on = (value?: number) => (Number(isOpen) === 1 && Number(value) === 1 ? 1 : 0)
  return { isOpen: on(1), location: on(location), search: on(search), follow: on(follow), richness }
}
