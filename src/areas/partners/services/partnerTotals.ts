import type { PartnerTotals } from '@/api/partners/commissions'
import type { FigureTile } from '@/components/cards/FigureTiles.vue'
import { valueOrNone } from '@/utils/text/text'

/**
 * The figures of a partner. Each row contains the field in the platform's answer without its ending `Today` or `Total`, the unit, the label
 * of today's figure, and the label of the total if it is different.
 */
const figures = [
  ['user', '人', '用户量', '总计用户量'],
  ['commission', '元', '佣金', '总佣金'],
  ['orderAmount', '元', '销售额', '总销售额'],
  ['userCity', '人', '城市合伙人'],
  ['userConsultant', '人', '销售顾问'],
  ['userPromoter', '人', '推广达人'],
  ['userVIP', '人', 'VIP'],
  ['orderTeamVipAmount', '元', 'VIP销售额', 'VIP总销售额'],
  ['userEssay', '单', '申论单量', '申论总单量'],
  ['orderEssayAmount', '元', '申论销售额', '申论总销售额'],
  ['orderCustomizedAmount', '元', '集群办公'],
  ['userVIPFree', '人', 'VIP体验量'],
] as const
type Name = (typeof figures)[number][0]

/**
 * Returns the tiles for the figures of a partner, either of today or in total. `captions` replaces some labels. `to` contains the pages
 * that open when the user taps a tile.
 */
export const createPartnerTotalTiles = (
  end: 'Today' | 'Total',
  record?: PartnerTotals,
  captions: Partial<Record<Name, string>> = {},
  to: Partial<Record<Name, string>> = {},
) =>
  figures.map(([name, unit, today, total = today]): FigureTile => {
    const caption = captions[name] ?? (end === 'Today' ? today : total)
    const unitText =
      name === 'orderCustomizedAmount' ? ` (${valueOrNone(record?.[`userCustomized${end}`])}单)` : `(${unit})`
    return { field: name + end, label: caption + unitText, to: to[name] }
  })
