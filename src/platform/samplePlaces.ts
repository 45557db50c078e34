/** The places that the user can select in the browser and on the simulated phone. A real map would need the key of a map service. */
export const PLACES = [
  { name: '西湖文化广场', address: '浙江省杭州市拱墅区中山北路581号', latitude: 30.2806, longitude: 120.1648 },
  { name: '钱江新城', address: '浙江省杭州市上城区富春路', latitude: 30.2448, longitude: 120.2126 },
  { name: '人民广场', address: '上海市黄浦区人民大道', latitude: 31.2304, longitude: 121.4737 },
  { name: '深圳湾公园', address: '广东省深圳市南山区滨海大道', latitude: 22.5194, longitude: 113.9546 },
] as const
