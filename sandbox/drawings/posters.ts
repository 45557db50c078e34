// Pictures with texts: banners, posters and membership cards. Most have a heading and a list of advantages.
import { circle, iconAt, background, path, rect, diagonalBackground, svg, textAt, type Icon } from './svg'

/**
 * Draws banners from a compact text table, and membership cards and badges from a small table of
 * metals. The poster table is parsed once, when the module loads; a request then finds its entry
 * by file name, picks a colour scheme and stacks the list rows under the heading, so a poster's
 * height follows from its number of rows. Cards and badges have fixed sizes and share nothing with
 * the table.
 */
const looks = {
  day: { from: '#D3E0FF', to: '#EEF3FF', ink: '#171A23', pale: '#454C5C', mark: '#326AFB', shine: '#fff' },
  brand: { from: '#6E97FF', to: '#326AFB', ink: '#fff', pale: '#E3EBFF', mark: '#326AFB', shine: '#fff' },
  gold: { from: '#3A3430', to: '#1F1C1B', ink: '#F3DDBB', pale: '#CBB79A', mark: '#8A6A3E', shine: '#E1C9AA' },
  red: { from: '#FF8A6B', to: '#E5402F', ink: '#fff', pale: '#FFE6DC', mark: '#E5402F', shine: '#fff' },
} as const

/**
 * Starts with a line break because it is appended directly to a poster's first line. The indent
 * matters too, since it marks these lines as rows of that poster.
 */
const ownShop = `
  ShoppingBag|自由上架服务|图文、视频、多规格，一次填好随时可改
  PhoneCall|即时付费咨询|按分钟计费，接通才收费`
/**
 * Repeats the two rows above and adds two, so a poster that ends in `rights` has four rows.
 */
const rights = `${ownShop}
  Users|团队一起经营|成员账号、部门与分工，一目了然
  ChartNoAxesCombined|经营数据看得见|浏览、成交与回头客，按天更新`
/**
 * All posters. The first line of each contains its file names, heading, note, icon and colours. "centred" is for screens that show only the
 * middle of the picture. The heading is empty where the screen puts its own text over the picture.
 * The indented lines are the poster's list: an icon, a title and a note each.
 */
const posterTable = `
releas_bgc|发布服务前，先做两件事|一张名片，一家小店，都是免费的
relaes_bgc|只差一步|完成后就可以发布服务
card_bgc|我的电子名片|让客户一眼记住你|IdCard
xiaod_bgc|Drelby小店|把手艺和经验变成生意|Store
xiaod_bgc_big1|Drelby小店|把手艺和经验变成生意|Store${ownShop}
kaitongxiaodpng|开一家Drelby小店|三分钟开通，平台帮你找客户${rights}
store_bgc1_new1|选择适合你的小店|随时可以升级，已有的商品和订单都保留
Equity_bgc|小店权益|每个版本都有|Crown
store_qy|经营工具${rights}
queyi6|平台保障
  ShieldCheck|交易担保|买家确认后结算，纠纷有平台仲裁
store_bgc2|开通须知||ClipboardCheck
Notice2_new|开通前请确认
  BadgeCheck|需要实名认证|企业版还需要企业认证
  CalendarDays|付费版本按年计算|到期前会提醒你续费
vb_shopStatusImg|Drelby小店|开店申请|Store
ditals_bgcImg|创建你的电子名片|开店、接咨询、拓人脉，都从一张名片开始
  IdCard|五种版式|换个样子，还是你
  Share2|一键发给微信好友|对方不用下载也能看
  Eye|谁看过我|访客记录帮你跟进客户
create-3d-microcosm1|3D小宇宙|把展厅搬进手机，客户随时来逛|Orbit|brand
universePublicize_bgImage|3D小宇宙|一间随时开门的展厅|Orbit
consultancy_bg consult_cover|付费咨询|把经验变成收入，按分钟计费|Headset
vip_header|Yondrel会员|专业服务更省，工作更轻松|Crown|gold
Interest_vip|会员权益|||gold
  BadgePercent|专业服务折扣|银卡9.5折，金卡9折，钻石8.5折
  Sparkles|尊享权益|会员期内一直有效
  Usb|8G优盘及资料|精选模板与学习资料
container30|三种会员，随心选
  Medal|银卡会员|1个月，先试一试
  Crown|金卡会员|3个月，最多人选
  Gem|钻石会员|1年，性价比最高
vip_show|会员实体卡|可以邮寄到家，点开下面的卡面看看|CreditCard|gold
shenlunbgImg|||NotebookPen|red
gongwenbaobgImg|||BriefcaseBusiness|brand
shenlunhongbaoshu_banner|备考红宝书|技巧、金句、密卷，一套备齐|LibraryBig|red
shenlun1|积累 · 动笔 · 提升|从审题走到成文|Route
shenlun2|智能“背”|考点金句与参阅材料，每天更新|BookOpen
shenlun3|智能“写”|练笔、密卷、真题，随时练|PenLine
shenlun4|高分拓展|补论据，添金句，改错漏|TrendingUp
shenlun5|按次使用|其余功能全部免费|Gift
ppt-history-cover|工作汇报||||centred
morey|找资金|为小店和创业者对接经营资金
  Landmark|银行经营贷|凭经营流水申请，利率透明
  HandCoins|创业扶持|各地补贴政策，一次查清
  ShieldCheck|全程免费咨询|平台不收取任何中介费用
guaranteeExplainImg4|平台担保交易|您付的钱先由平台保管
  WalletCards|付款|款项由平台保管，商家先提供服务
  BadgeCheck|确认|您满意并确认后，平台才结算给商家
  RotateCcw|退款|服务不符可以申请退款，平台仲裁
refund_popup_bg_image0515|先退款，再关闭|客户的余额会原路退回|HandCoins
yxvb_corporateTransfer yxvb_corporateTransfer2|对公转账|转账时请备注您的注册手机号
  Building2|沙盒科技有限公司|账户名称
  Landmark|沙盒银行杭州支行|开户行
  CreditCard|6200 0000 0000 0000|账号
strategyBgi|收益规则|每一单怎么分佣，一看就懂
earnings1 earnings1Copy|直接推荐|您邀请的会员消费，您拿直接佣金|UserPlus
earningsTwo earnings2Copy|间接推荐|他们再邀请的会员消费，您拿间接佣金|Users
earnings2 earnings3Copy|专属推广码|填您的码下单，佣金归您|QrCode
earnings3 earnings4Copy|团队收益|团队里每个人的业绩都有您一份|TrendingUp
modifiedCityNew|选择您的城市|当地的会员和小店由您服务|MapPinned
aboutUsBgImg|服务美好生活|专业的事，交给靠谱的人|Handshake|brand|centred
aboutUs_yxvbApp_img|Yondrel|找服务 · 开小店|Smartphone|brand|centred
aboutUs_lnpo_img|AI绘画|一句话，画一幅画|Palette||centred
aboutUs_footerImg|谢谢您的信任|||brand|centred
drawAiForecast|AI预测宝宝长相
  Upload|上传彩超|宝宝正面的3D或4D彩超
  Sparkles|AI绘制|几分钟后就有结果
  Baby|七个年龄|从满月到20岁`
/**
 * Splits only at line breaks that no space follows, which keeps indented rows with the poster
 * above them. Each poster becomes a list of lines, and each line a list of fields, with the
 * poster's own fields first. Trimming the table first avoids an empty poster at the start.
 */
const posters = posterTable
  .trim()
  .split(/\n(?! )/)
  .map(text => text.split('\n').map(line => line.trim().split('|')))

const BOLD = 'font-weight="700"'
/** Draws a poster. Returns `undefined` if no poster has this name. */
export function poster(name: string) {
  // One poster can answer to several names, separated by spaces in its first field. The whole name
  // must match, and the first poster that has it wins.
  const [about, ...lines] = posters.find(([about]) => about![0]!.split(' ').includes(name)) ?? []
  if (!about) return
  // The defaults apply only to fields missing at the end of a line. A field skipped with "||"
  // arrives as an empty string, which the code below treats like a missing one.
  const [, title = '', note = '', icon, look, centred] = about
  const { from, to, ink, pale, mark, shine } = looks[(look || 'day') as keyof typeof looks]
  // True only when the table leaves the look out; writing "day" there would give the same colours
  // but not the day treatment of the icons.
  const isDay = !look
  // The note's baseline lies 56 below the heading's, so a poster with a note gets 50 more pixels;
  // an icon earns them too.
  const headingHeight = note || icon ? 300 : 250
  // The anchor begins with a space because it is also joined directly to `BOLD`.
  const [x, anchor] = centred ? [375, ' text-anchor="middle"'] : [52, '']
  const [signX, signY, size] = centred ? ([375, 80, 90] as const) : ([630, 160, 130] as const)
  // Without an icon above it, a centred heading moves up from 190 to 144.
  const middle = centred && !icon ? 144 : 190
  const rows = lines.map(([sign, title, note], index) => {
    // Middle of the row: with a heading part of 300, the rows lie at 340, 460 and 580.
    const y = headingHeight + 40 + index * 120
    return (
      circle(92, y, 40, '#fff', isDay ? 1 : 0.92) +
      iconAt(sign as Icon, 92, y, 44, mark) +
      textAt(156, y - 6, 32, ink, title!, 'font-weight="600"') +
      textAt(156, y + 34, 26, pale, note!)
    )
  })
  // The height uses the same step of 120 as the rows, so change both together. Three rows under a
  // heading part of 300 give 300 + 360 + 20 = 680; without rows the extra 20 falls away.
  return svg(
    750,
    headingHeight + lines.length * 120 + (lines.length ? 20 : 0),
    background(from, to) +
      circle(660, 90, 190, shine, 0.16) +
      circle(690, 130, 110, shine, 0.2) +
      (icon ? iconAt(icon as Icon, signX, signY, size, isDay ? '#6C97FF' : shine, 0.14) : '') +
      textAt(x, middle, 52, ink, title, BOLD + anchor) +
      textAt(x, middle + 56, 28, pale, note, anchor) +
      rows.join(''),
  )
}

/**
 * Being `as const`, the icon names keep their literal types, so they need no cast to `Icon` as the
 * names from the poster table do.
 */
const metals = {
  yin: { name: '银卡会员', rank: 'SILVER', icon: 'Medal', from: '#F4F7FB', to: '#A9B6C8', ink: '#3D4A5E' },
  jin: { name: '金卡会员', rank: 'GOLD', icon: 'Crown', from: '#FBE9C6', to: '#CFA05A', ink: '#5E3F16' },
  zuan: { name: '钻石会员', rank: 'DIAMOND', icon: 'Gem', from: '#41486B', to: '#1C2038', ink: '#DDE6FF' },
} as const
export type MemberCardLevel = keyof typeof metals
/** Draws a membership card. */
export function drawMemberCard(metal: MemberCardLevel) {
  const { name, rank, icon, from, to, ink } = metals[metal]
  // The four circles share a centre near the lower right corner, with radii 130, 190, 250 and 310.
  // They overlap, so the faint white adds up towards that centre. The lines on the small gold
  // plate are placed by hand to match its rectangle: y = 237 is half its height, and x = 78 and
  // 104 cut it into thirds.
  return svg(
    686,
    432,
    diagonalBackground(from, to, 36) +
      [0, 1, 2, 3].map(n => circle(600, 400, 130 + n * 60, '#fff', 0.07)).join('') +
      iconAt(icon, 570, 110, 110, ink, 0.16) +
      textAt(52, 108, 50, ink, name, BOLD) +
      textAt(52, 152, 24, ink, `${rank} MEMBER`, 'letter-spacing="4" opacity=".75"') +
      rect(52, 208, 78, 58, '#E9C98A', 10) +
      path('M52 237h78M78 208v58M104 208v58', 'none', 'stroke="#A97C3C" stroke-width="3"') +
      textAt(52, 340, 34, ink, '8026 0000 1002', 'letter-spacing="5"') +
      textAt(52, 388, 24, ink, 'Yondrel', 'opacity=".8"'),
    'meet',
  )
}
/** Draws the badge that members have beside their name. */
export const drawMemberBadge = (metal: MemberCardLevel) => {
  const { icon, from, to, ink } = metals[metal]
  return svg(96, 96, diagonalBackground(from, to, 48) + iconAt(icon, 48, 48, 56, ink, 0.2), 'meet')
}
