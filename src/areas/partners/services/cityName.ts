/** A city of a partner, as far as it was chosen. */
export const cityName = (city: { provinceName?: string; cityName?: string; countyName?: string }, between = '') =>
  [city.provinceName, city.cityName, city.countyName].filter(Boolean).join(between)
