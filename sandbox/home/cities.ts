// The province, the city and the district of a position on the map, and the distance between two positions
import { minBy } from 'es-toolkit'
import { autoAddressCode as locateStreet } from '@/api/account/address'
import { autoAddressCode } from '@/api/home/home'
import { answerPublicly } from '../answers'
import { cities, regionsBelow } from './regions'

export const cityNamed = (name: string) => cities.find(([, city]) => city.name === name)![1]
export const cityNameByCode = (code?: string) => cities.find(([, city]) => city.code === code)?.[1].name

/** The cities in which services are offered. For any position on the map, `regionsAt` returns the nearest of these cities. */
const places = [
  { at: [30.25, 120.2], name: '杭州市' },
  { at: [31.23, 121.47], name: '上海市' },
  { at: [22.54, 114.06], name: '深圳市' },
  { at: [32.06, 118.8], name: '南京市' },
  { at: [22.28, 114.17], name: '香港特别行政区' },
] as const
export const positionOfCity = (name: string) => (places.find(place => place.name === name) ?? places[0]).at
/** Returns the distance between two positions, in metres. */
export const distanceInMetres = (
  [north, east]: readonly [north: unknown, east: unknown],
  { latitude, longitude }: { latitude?: number | string; longitude?: number | string },
) => 111000 * Math.hypot(Number(latitude) - Number(north), Number(longitude) - Number(east))
/** Returns the province, the city and the district of a position. */
export function regionsAt(position: { latitude: number | string; longitude: number | string }) {
  const city = cityNamed(minBy(places, ({ at }) => distanceInMetres(at, position))!.name)
  return [regionsBelow().find(({ code }) => code === city.pcode)!, city, regionsBelow(city.code)[1]!]
}
answerPublicly(autoAddressCode, place => ({ districts: regionsAt(place) }))
answerPublicly(locateStreet, place => {
  const districts = regionsAt(place)
  return { districts: [...districts, ...regionsBelow(districts.at(-1)!.code).slice(0, 1)] }
})
