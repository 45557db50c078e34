// The platform's posters that say something: a heading, and what one gets below it.
import * as lucide from 'lucide-static'

type Icon = Exclude<keyof typeof lucide, 'default'>
type Poster = [title: string, note: string, lines?: [icon: Icon, title: string, note: string][]]

const rights: Poster[2] = [
  ['ShoppingBag', '自由上架服务', '图文、视频、多规格，一次填好随时可改'],
  ['PhoneCall', '即时付费咨询', '按分钟计费，接通才收费'],
  ['Users', '团队一起经营', '成员账号、部门与分工，一目了然'],
  ['ChartNoAxesCombined', '经营数据看得见', '浏览、成交与回头客，按天更新'],
]
const posters: Record<string, Poster> = {
  releas_bgc: ['发布服务前，先做两件事', '一张名片，一家小店，都是免费的'],
  relaes_bgc: ['只差一步', '完成后就可以发布服务'],
  card_bgc: ['我的电子名片', '让客户一眼记住你'],
  xiaod_bgc: ['Drelby小店', '把手艺和经验变成生意'],
  xiaod_bgc_big1: ['Drelby小店', '把手艺和经验变成生意', rights.slice(0, 2)],
  kaitongxiaodpng: ['开一家Drelby小店', '三分钟开通，平台帮你找客户', rights],
  morey: [
    '找资金',
    '为小店和创业者对接经营资金',
    [
      ['Landmark', '银行经营贷', '凭经营流水申请，利率透明'],
      ['HandCoins', '创业扶持', '各地补贴政策，一次查清'],
      ['ShieldCheck', '全程免费咨询', '平台不收取任何中介费用'],
    ],
  ],
  ditals_bgcImg: [
    '创建你的电子名片',
    '开店、接咨询、拓人脉，都从一张名片开始',
    [
      ['IdCard', '五种版式', '换个样子，还是你'],
      ['Share2', '一键发给微信好友', '对方不用下载也能看'],
      ['Eye', '谁看过我', '访客记录帮你跟进客户'],
    ],
  ],
  guaranteeExplainImg4: [
    '平台担保交易',
    '您付的钱先由平台保管',
    [
      ['WalletCards', '付款', '款项由平台保管，商家先提供服务'],
      ['BadgeCheck', '确认', '您满意并确认后，平台才结算给商家'],
      ['RotateCcw', '退款', '服务不符可以申请退款，平台仲裁'],
    ],
  ],
  strategyBgi: ['收益规则', '每一单怎么分佣，一看就懂'],
  earnings1: ['直接推荐', '您邀请的会员消费，您拿直接佣金'],
  earningsTwo: ['间接推荐', '他们再邀请的会员消费，您拿间接佣金'],
  earnings2: ['专属推广码', '填您的码下单，佣金归您'],
  earnings3: ['团队收益', '团队里每个人的业绩都有您一份'],
  earnings1Copy: ['直接推荐', '您邀请的会员消费，您拿直接佣金'],
  earnings2Copy: ['间接推荐', '他们再邀请的会员消费，您拿间接佣金'],
  earnings3Copy: ['专属推广码', '填您的码下单，佣金归您'],
  earnings4Copy: ['团队收益', '团队里每个人的业绩都有您一份'],
  store_bgc1_new1: ['选择适合你的小店', '随时可以升级，已有的商品和订单都保留'],
  Equity_bgc: ['小店权益', '每个版本都有'],
  store_qy: ['经营工具', '', rights],
  queyi6: ['平台保障', '', [['ShieldCheck', '交易担保', '买家确认后结算，纠纷有平台仲裁']]],
  store_bgc2: ['开通须知', ''],
  Notice2_new: [
    '开通前请确认',
    '',
    [
      ['BadgeCheck', '需要实名认证', '企业版还需要企业认证'],
      ['CalendarDays', '付费版本按年计算', '到期前会提醒你续费'],
    ],
  ],
}

const icon = (name: Icon, y: number) =>
  `<circle cx="92" cy="${y}" r="40" fill="#fff"/><g transform="translate(70 ${y - 22}) scale(1.83)" fill="none" stroke="#326AFB" stroke-width="1.75" stroke-linecap="round" stroke-linejoin="round">${lucide[name].replace(/^[^]*?<svg[^>]*>|<\/svg>\s*$/g, '')}</g>`
const text = (x: number, y: number, size: number, colour: string, words: string, weight = 400) =>
  `<text x="${x}" y="${y}" font-size="${size}" font-weight="${weight}" fill="${colour}">${words}</text>`

/** A poster as an SVG, or nothing for any other picture. */
export function poster(name: string) {
  const [title, note = '', lines = []] = posters[name] ?? []
  if (!title) return
  const head = note ? 300 : 250
  const height = head + lines.length * 120 + (lines.length ? 20 : 0)
  const rows = lines.map(([glyph, title, note], index) => {
    const y = head + 40 + index * 120
    return icon(glyph, y) + text(156, y - 6, 32, '#171A23', title, 600) + text(156, y + 34, 26, '#5F6675', note)
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="${height}" viewBox="0 0 750 ${height}" font-family="'Noto Sans CJK SC','PingFang SC',sans-serif"><defs><linearGradient id="a" x2="0" y2="1"><stop stop-color="#D3E0FF"/><stop offset="1" stop-color="#EEF3FF"/></linearGradient></defs><rect width="750" height="${height}" fill="url(#a)"/><circle cx="660" cy="90" r="190" fill="#fff" opacity=".3"/><circle cx="690" cy="130" r="110" fill="#fff" opacity=".35"/>${text(52, 190, 52, '#171A23', title, 700)}${text(52, 246, 28, '#454C5C', note)}${rows.join('')}</svg>`
}
