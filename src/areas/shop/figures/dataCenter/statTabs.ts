import {
  type HourlyTrend,
  type StatPeriod,
  type StatRankingEntry,
  type VisitTotals,
  getMerchandiseBrowse,
  getMerchandiseShopBrowse,
  getMerchandiseShopVisitor,
  getMerchandiseVisitedGoods,
  getMerchandiseVisitor,
  getProductCollectData,
  getProductData,
  getProductVisitorData,
  getUniverseBrowse,
  getUniverseCollect,
  getUniverseCollectData,
  getUniverseData,
  getUniverseVisitedGoods,
  getUniverseVisitor,
  getUniverseVisitorBrowse,
  getUniverseVisitorData,
  getVisitorBrowse,
  getWorkBrowse,
  getWorkCollect,
  getWorkGiveLike,
  getWorkShare,
  getWorkVisitedGoods,
  getWorkVisitor,
  getWorkVisitorBrowse,
  getWorksCollectData,
  getWorksData,
  getWorksVisitorData,
} from '@/api/shop/report'
import type { ApiResponse } from '@/utils/calls/request'

type Ranking = (query: { type: StatPeriod }) => Promise<ApiResponse<StatRankingEntry[]>>
export interface StatTabConfig {
  totals: () => Promise<ApiResponse<VisitTotals<string>>>
  /** The totals at the top of the tab. `trend` loads the values of a total hour by hour. */
  counters: { label: string; field: string; trend: () => Promise<ApiResponse<HourlyTrend>> }[]
  /** Three rankings of the tab's items: by collections (收藏), by views and by visitors. */
  rankings: [Ranking, Ranking, Ranking]
  /** The headings of a ranking's first two columns, which contain the pictures and the names. */
  heads: [picture: string, name: string]
  columns: [head: string, field: keyof StatRankingEntry][]
  /** Whether each item of a ranking has a link to the page with its own figures. */
  details?: boolean
}

const columns: StatTabConfig['columns'] = [
  ['收藏量', 'collectNumber'],
  ['点赞量', 'praiseNumber'],
  ['分享量', 'shareNumber'],
  ['浏览量', 'viewNumber'],
  ['访客', 'visitor'],
]

/** The contents of the three tabs with visits: to the shop's products, to its works, and to its 3D showrooms. */
export const statTabs: Record<'commodity' | 'commodityWork' | 'commodityUniverse', StatTabConfig> = {
  commodity: {
    totals: getVisitorBrowse,
    counters: [
      { label: '商品访客数', field: 'serviceVisitor', trend: getMerchandiseVisitor },
      { label: '商品浏览量', field: 'serviceViewNumber', trend: getMerchandiseBrowse },
      { label: '被访问商品数', field: 'number', trend: getMerchandiseVisitedGoods },
      { label: '店铺访客数', field: 'visitor', trend: getMerchandiseShopVisitor },
      { label: '店铺浏览量', field: 'viewNumber', trend: getMerchandiseShopBrowse },
    ],
    rankings: [getProductCollectData, getProductData, getProductVisitorData],
    heads: ['商品信息', '商品名称'],
    columns: [
      ['收藏量', 'collectNumber'],
      ['收藏买家数', 'collectPay'],
      ['订单量', 'salesVolume'],
      ['成交额', 'salesAmount'],
      ['分享量', 'shareNumber'],
      ['浏览量', 'viewNumber'],
      ['访客', 'visitor'],
    ],
    details: true,
  },
  commodityWork: {
    totals: getWorkVisitorBrowse,
    counters: [
      { label: '作品访客数', field: 'visitorNumber', trend: getWorkVisitor },
      { label: '作品浏览量', field: 'viewNumber', trend: getWorkBrowse },
      { label: '被访问作品数', field: 'number', trend: getWorkVisitedGoods },
      { label: '作品点赞数', field: 'praiseNumber', trend: getWorkGiveLike },
      { label: '作品收藏量', field: 'collectNumber', trend: getWorkCollect },
      { label: '作品分享量', field: 'shareNumber', trend: getWorkShare },
    ],
    rankings: [getWorksCollectData, getWorksData, getWorksVisitorData],
    heads: ['作品信息', '作品名称'],
    columns,
  },
  commodityUniverse: {
    totals: getUniverseVisitorBrowse,
    counters: [
      { label: '宇宙访客数', field: 'visitorNumber', trend: getUniverseVisitor },
      { label: '宇宙浏览量', field: 'viewNumber', trend: getUniverseBrowse },
      { label: '被访问宇宙数', field: 'number', trend: getUniverseVisitedGoods },
      { label: '宇宙收藏量', field: 'collectNumber', trend: getUniverseCollect },
    ],
    rankings: [getUniverseCollectData, getUniverseData, getUniverseVisitorData],
    heads: ['宇宙信息', '宇宙名称'],
    columns,
  },
}
