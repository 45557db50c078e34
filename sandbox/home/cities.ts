// the cities to choose from, and the city of a position
import { minBy } from 'es-toolkit'
import { type City, autoAddressCode, getAllCity } from '@/api/home/home'
import { answer, open } from '../answers'

const table = `
beijing 110100 北京市|changchun 220100 长春市|changsha 430100 长沙市|chengdu 510100 成都市|chongqing 500100 重庆市|dalian 210200 大连市|dongguan 441900 东莞市|foshan 440600 佛山市
fuzhou 350100 福州市|guangzhou 440100 广州市|guiyang 520100 贵阳市|haerbin 230100 哈尔滨市|haikou 460100 海口市|hangzhou 330100 杭州市|hefei 340100 合肥市|jiaxing 330400 嘉兴市
jinan 370100 济南市|kunming 530100 昆明市|lanzhou 620100 兰州市|nanchang 360100 南昌市|nanjing 320100 南京市|nanning 450100 南宁市|ningbo 330200 宁波市|qianxinan 522300 黔西南布依族苗族自治州
qingdao 370200 青岛市|quanzhou 350500 泉州市|shanghai 310100 上海市|shenyang 210100 沈阳市|shenzhen 440300 深圳市|suzhou 320500 苏州市|taiyuan 140100 太原市|tianjin 120100 天津市
wenzhou 330300 温州市|wuhan 420100 武汉市|wuxi 320200 无锡市|xiamen 350200 厦门市|xian 610100 西安市|xianggang 810100 香港特别行政区|yinchuan 640100 银川市|zhengzhou 410100 郑州市|zhuhai 440400 珠海市`
const cities = table
  .trim()
  .split(/[|\n]/)
  .map(line => line.split(' ') as [pinyin: string, code: string, name: string])
const city = ([, code, name]: (typeof cities)[number]): City => ({
  id: Number(code),
  code,
  name,
  pcode: `${code.slice(0, 2)}0000`,
})

export const cityNamed = (name: string) => city(cities.find(entry => entry[2] === name)!)
export const cityOfCode = (code?: string) => cities.find(entry => entry[1] === code)?.[2]

answer(getAllCity, body => {
  const key = body?.key?.toLowerCase()
  if (key) return cities.filter(([pinyin, , name]) => pinyin.startsWith(key) || name.includes(key)).map(city)
  const groups: Record<string, City[]> = {
    1: ['杭州市', '上海市', '北京市', '深圳市', '广州市', '成都市', '南京市', '武汉市'].map(cityNamed),
  }
  for (const entry of cities) (groups[entry[0][0]!.toUpperCase()] ??= []).push(city(entry))
  return groups
})

/** Where services are on offer; a position belongs to the nearest of them. */
const places = [
  { at: [30.25, 120.2], name: '杭州市', around: ['浙江省', '上城区'] },
  { at: [31.23, 121.47], name: '上海市', around: ['上海市', '黄浦区'] },
  { at: [22.54, 114.06], name: '深圳市', around: ['广东省', '福田区'] },
  { at: [32.06, 118.8], name: '南京市', around: ['江苏省', '玄武区'] },
  { at: [22.28, 114.17], name: '香港特别行政区', around: ['香港特别行政区', '湾仔区'] },
] as const
export const atCity = (name: string) => (places.find(place => place.name === name) ?? places[0]).at
/** How far it is from a place on the map, in metres. */
export const metresTo = (
  [north, east]: readonly [north: unknown, east: unknown],
  { latitude, longitude }: { latitude?: number | string; longitude?: number | string },
) => 111000 * Math.hypot(Number(latitude) - Number(north), Number(longitude) - Number(east))
export function located(here: { latitude: number | string; longitude: number | string }) {
  const {
    name,
    around: [province, district],
  } = minBy(places, ({ at }) => metresTo(at, here))!
  const { code, pcode } = cityNamed(name)
  return [
    { code: pcode!, name: province },
    { code, name, pcode },
    { code: code.replace(/00$/, '02'), name: district, pcode: code },
  ]
}
answer(autoAddressCode, place => ({ districts: located(place) }))
open(getAllCity, autoAddressCode)
