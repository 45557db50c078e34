/** Joins the names of province, city and district. A partner's city can have fewer levels. */
export const joinRegionNames = (
  city: { provinceName?: string; cityName?: string; countyName?: string },
  separator = '',
) => [city.provinceName, city.cityName, city.countyName].filter(Boolean).join(separator)
