import { globalData } from '@/env'

const { yxUrl } = globalData
/**
 * Describes a kind of commission. `code` is its number in the platform's answers. `icon` and `entry` are the numbers of its two pictures.
 */
const kind = (
  code: 1 | 2 | 3 | 4,
  icon: number,
  entry: number | '',
  name: string,
  field: string,
  explanation: string,
  title = name,
) => ({
  code,
  name,
  /** The heading above commissions of one kind. */
  title,
  icon: `wallet_amount_icon_${icon}.png`,
  picture: `${yxUrl}wallet_amount_icon_${icon}.png`,
  /** The picture beside a single commission. */
  entryPicture: `${yxUrl}saleroomTypeImg${entry}.png`,
  total: field,
  today: `today${field[0]!.toUpperCase()}${field.slice(1)}`,
  explanation,
})
export const commissionKinds = [
  kind(1, 1, '', '非自营商品', 'noPlatformCommission', '根据平台服务费率计算', '非自营商品佣金'),
  kind(2, 0, 1, '自营商品', 'platformCommission', '根据商品销售实付金额计算', '自营商品佣金'),
  kind(3, 2, 2, '独占佣金', 'aloneCommission', '用户购买时指定专属码,独享佣金'),
  kind(4, 4, 4, '平台激励金', 'stimulateCommission', '下级会员消费，平台激励奖金'),
]
