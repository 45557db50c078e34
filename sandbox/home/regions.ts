// the country's regions, down to the street
import { autoAddressCode as locateStreet } from '@/api/account/address'
import { type RegionDistrict, administrativeRegion } from '@/api/home/home'
import { finalAdministrative } from '@/api/partners/programme'
import { answer, open } from '../answers'
import { located } from './cities'

/** A province, then its cities with their districts. The second district is where a position in the city lies. */
const table = `
110000 北京市|110100 北京市 东城区 西城区 朝阳区 海淀区
310000 上海市|310100 上海市 徐汇区 黄浦区 长宁区 静安区 浦东新区
320000 江苏省|320100 南京市 秦淮区 玄武区 鼓楼区 建邺区|320300 徐州市 云龙区 鼓楼区 泉山区|320500 苏州市 姑苏区 虎丘区 吴中区 工业园区
330000 浙江省|330100 杭州市 拱墅区 上城区 西湖区 滨江区 萧山区|330200 宁波市 海曙区 江北区 鄞州区|330300 温州市 鹿城区 龙湾区 瓯海区|330400 嘉兴市 南湖区 秀洲区 海宁市
330000 浙江省|330500 湖州市 吴兴区 南浔区 德清县|330600 绍兴市 越城区 柯桥区 上虞区|330700 金华市 婺城区 金东区 义乌市|330800 衢州市 柯城区 衢江区
330000 浙江省|330900 舟山市 定海区 普陀区|331000 台州市 椒江区 黄岩区 路桥区|331100 丽水市 莲都区 龙泉市
440000 广东省|440100 广州市 荔湾区 越秀区 天河区|440300 深圳市 罗湖区 福田区 南山区 宝安区|441900 东莞市
510000 四川省|510100 成都市 锦江区 青羊区 武侯区
810000 香港特别行政区|810100 香港特别行政区 中西区 湾仔区 九龙城区`
type Named = [code: string, name: string, ...districts: string[]]
const WITHOUT_STREETS = ['工业园区', '中西区', '湾仔区', '九龙城区']
const children = new Map<string, RegionDistrict[]>()
function add(parent: string, code: string, name: string) {
  const list = children.get(parent) ?? children.set(parent, []).get(parent)!
  if (!list.some(region => region.code === code)) list.push({ code, name, pcode: parent, pidCode: parent })
}
for (const line of table.trim().split('\n')) {
  const [[province, provinceName], ...cities] = line.split('|').map(part => part.split(' ')) as [Named, ...Named[]]
  add('', province, provinceName)
  for (const [city, cityName, ...districts] of cities) {
    add(province, city, cityName)
    districts.forEach((name, index) => {
      const code = city.replace(/00$/, String(index + 1).padStart(2, '0'))
      add(city, code, name)
      if (!WITHOUT_STREETS.includes(name))
        ['文华街道', '清河街道', '东湖镇'].forEach((street, at) => add(code, `${code}00${at + 1}`, street))
    })
  }
}
export const regionsBelow = (code = '') => children.get(code) ?? []

answer(administrativeRegion, ({ code }) => regionsBelow(code))
answer(finalAdministrative, ({ code }) =>
  regionsBelow(code).map(region => ({ ...region, select: region.name === '滨江区' ? 1 : 0 })),
)
answer(locateStreet, place => {
  const districts = located(place)
  return { districts: [...districts, ...regionsBelow(districts.at(-1)!.code).slice(0, 1)] }
})
open(administrativeRegion, locateStreet)
