import type { RecommendSettings } from '@/api/library/reader'

export const recommendationSources = ['location', 'search', 'follow'] as const
export type RecommendationSettingName = 'isOpen' | (typeof recommendationSources)[number]

const all = (on: 0 | 1): RecommendSettings => ({ isOpen: on, location: on, search: on, follow: on, richness: on })
/** Returns the settings after a tap on a switch. The switch `isOpen` turns all others on or off, and is on while any of them is on. */
export function toggleSetting(settings: RecommendSettings, name: RecommendationSettingName): RecommendSettings {
  const on = settings[name] === 1
  if (name === 'isOpen') return all(on ? 0 : 1)
  const next = { ...settings, [name]: on ? 0 : 1, richness: 1 as const }
  return { ...next, isOpen: recommendationSources.some(source => next[source] === 1) ? 1 : 0 }
}
/**
 * Returns the settings as the page shows them. While recommendations are off, all switches are shown as off. A missing field means off.
 */
export function toShownSettings({ isOpen, location, search, follow, richness }: RecommendSettings): RecommendSettings {
  const on = (value?: number) => (Number(isOpen) === 1 && Number(value) === 1 ? 1 : 0)
  return { isOpen: on(1), location: on(location), search: on(search), follow: on(follow), richness }
}
