// The regions of the country, down to the streets
import { type City, administrativeRegion } from '@/api/home/home'
import { finalAdministrative } from '@/api/partners/programme'
import { answer, answerPublicly } from '../answers'
import { partnerProgramme } from '../partners/members'

/**
 * Each line has a province and some of its cities with their districts. The sandbox doesn't know where the districts are on the map. For a
 * position, `regionsAt` always returns the second district of the city.
 */
const table = `
110000 北京市|110100 beijing 北京市 东城区 西城区 朝阳区 海淀区
120000 天津市|120100 tianjin 天津市 和平区 河西区 南开区
130000 河北省|130100 shijiazhuang 石家庄市 长安区 桥西区 裕华区
140000 山西省|140100 taiyuan 太原市 小店区 迎泽区 杏花岭区
150000 内蒙古自治区|150100 huhehaote 呼和浩特市 新城区 回民区 赛罕区
210000 辽宁省|210100 shenyang 沈阳市 和平区 沈河区 浑南区|210200 dalian 大连市 中山区 西岗区 沙河口区
220000 吉林省|220100 changchun 长春市 南关区 朝阳区 宽城区
230000 黑龙江省|230100 haerbin 哈尔滨市 道里区 南岗区 香坊区
310000 上海市|310100 shanghai 上海市 徐汇区 黄浦区 长宁区 静安区 浦东新区
320000 江苏省|320100 nanjing 南京市 秦淮区 玄武区 鼓楼区 建邺区|320200 wuxi 无锡市 梁溪区 滨湖区 新吴区
320000 江苏省|320300 xuzhou 徐州市 云龙区 鼓楼区 泉山区|320500 suzhou 苏州市 姑苏区 虎丘区 吴中区 工业园区
330000 浙江省|330100 hangzhou 杭州市 拱墅区 上城区 西湖区 滨江区 萧山区|330200 ningbo 宁波市 海曙区 江北区 鄞州区
330000 浙江省|330300 wenzhou 温州市 鹿城区 龙湾区 瓯海区|330400 jiaxing 嘉兴市 南湖区 秀洲区 海宁市
330000 浙江省|330500 huzhou 湖州市 吴兴区 南浔区 德清县|330600 shaoxing 绍兴市 越城区 柯桥区 上虞区
330000 浙江省|330700 jinhua 金华市 婺城区 金东区 义乌市|330800 quzhou 衢州市 柯城区 衢江区|330900 zhoushan 舟山市 定海区 普陀区
330000 浙江省|331000 taizhou 台州市 椒江区 黄岩区 路桥区|331100 lishui 丽水市 莲都区 龙泉市
340000 安徽省|340100 hefei 合肥市 庐阳区 蜀山区 包河区
350000 福建省|350100 fuzhou 福州市 鼓楼区 台江区 仓山区|350200 xiamen 厦门市 思明区 湖里区 集美区|350500 quanzhou 泉州市 鲤城区 丰泽区
360000 江西省|360100 nanchang 南昌市 东湖区 西湖区 红谷滩区
370000 山东省|370100 jinan 济南市 历下区 市中区 槐荫区|370200 qingdao 青岛市 市南区 市北区 崂山区
410000 河南省|410100 zhengzhou 郑州市 中原区 金水区 二七区
420000 湖北省|420100 wuhan 武汉市 江岸区 武昌区 洪山区
430000 湖南省|430100 changsha 长沙市 芙蓉区 岳麓区 天心区
440000 广东省|440100 guangzhou 广州市 荔湾区 越秀区 天河区|440300 shenzhen 深圳市 罗湖区 福田区 南山区 宝安区
440000 广东省|440400 zhuhai 珠海市 香洲区 金湾区|440600 foshan 佛山市 禅城区 南海区 顺德区|441900 dongguan 东莞市
450000 广西壮族自治区|450100 nanning 南宁市 兴宁区 青秀区 良庆区
460000 海南省|460100 haikou 海口市 秀英区 龙华区 美兰区
500000 重庆市|500100 chongqing 重庆市 万州区 渝中区 江北区 渝北区
510000 四川省|510100 chengdu 成都市 锦江区 青羊区 武侯区
520000 贵州省|520100 guiyang 贵阳市 南明区 云岩区 观山湖区|522300 qianxinan 黔西南布依族苗族自治州 兴义市 兴仁市
530000 云南省|530100 kunming 昆明市 五华区 盘龙区 官渡区
540000 西藏自治区|540100 lasa 拉萨市 城关区 堆龙德庆区
610000 陕西省|610100 xian 西安市 碑林区 雁塔区 未央区
620000 甘肃省|620100 lanzhou 兰州市 城关区 七里河区 安宁区
630000 青海省|630100 xining 西宁市 城东区 城中区 城西区
640000 宁夏回族自治区|640100 yinchuan 银川市 兴庆区 金凤区 西夏区
650000 新疆维吾尔自治区|650100 wulumuqi 乌鲁木齐市 天山区 沙依巴克区 水磨沟区
710000 台湾省|710100 taibei 台北市 中正区 大安区
810000 香港特别行政区|810100 xianggang 香港特别行政区 中西区 湾仔区 九龙城区
820000 澳门特别行政区|820100 aomen 澳门特别行政区 花地玛堂区 大堂区`
const STREETS = ['文华街道', '清河街道', '东湖镇']
const children = new Map<string, City[]>()
function addRegion(parent: string, code: string, name: string) {
  const list = children.get(parent) ?? children.set(parent, []).get(parent)!
  if (!list.some(region => region.code === code))
    list.push({ id: Number(code), code, name, pcode: parent, pidCode: parent })
}
/** All cities, sorted by their names in Latin letters. */
export const cities: [latin: string, city: City][] = []
for (const line of table.trim().split('\n')) {
  const [[province, provinceName], ...below] = line.split('|').map(part => part.split(' ')) as [string[], ...string[][]]
  addRegion('', province!, provinceName!)
  for (const [city, latin, cityName, ...districts] of below) {
    addRegion(province!, city!, cityName!)
    cities.push([latin!, children.get(province!)!.at(-1)!])
    districts.forEach((name, index) => {
      const code = city!.replace(/00$/, String(index + 1).padStart(2, '0'))
      addRegion(city!, code, name)
      STREETS.forEach((street, at) => addRegion(code, `${code}00${at + 1}`, street))
    })
  }
}
cities.sort(([one], [other]) => one.localeCompare(other))
export const regionsBelow = (code = '') => children.get(code) ?? []

answerPublicly(administrativeRegion, ({ code }) => regionsBelow(code))
/**
 * Returns the regions for the form in which a new partner chooses his cities. `select` is 1 for a region that he can't choose, because it
 * already belongs to a partner, alone or as a part of a larger region.
 */
answer(finalAdministrative, ({ code }) => {
  const takenCodes = partnerProgramme.cities
    .filter(({ status }) => status < 2)
    .map(({ codes }) => codes.split('-').at(-1))
  return regionsBelow(code).map(region => ({
    ...region,
    select: Number(takenCodes.includes(region.code) || takenCodes.includes(code)),
  }))
})
