// Pictures and documents about one record of the platform, such as the poster of a service or an invoice
import { type BusinessCard, PosterLayout } from '@/api/card'
import { getContactLines } from '@/components/people/CardInfo/cardLayouts'
import { portraitOf } from '../accounts'
import { storedFiles } from '../files'
import { invoiceOf } from '../orders/invoices'
import { personOf, serviceOf, shopOf } from '../shopping/catalogue'
import { iconAt, background, heightFromRatio, path, rect, svg, textAt } from './svg'
import { makePdf } from './documents'
import { drawPicture } from './pictures'

/** Puts a picture into another picture. `address` is the path of an uploaded file or of a picture that the sandbox draws. */
function inset(address: string, x: number, y: number, size: number) {
  const place = `x="${x}" y="${y}" width="${size}" height="${size}"`
  const { type, bytes } = storedFiles.get(decodeURIComponent(address.split('/oss/')[1] ?? '')) ?? {}
  return bytes
    ? `<image href="data:${type};base64,${Buffer.from(bytes).toString('base64')}" preserveAspectRatio="xMidYMid slice" ${place}/>`
    : drawPicture(address)
        .replace(/ width="\d+" height="\d+"/, ` ${place}`)
        .replace(/(id="|url\(#)(\w+)/g, `$1p${x}$2`) // the ids of SVG elements must be unique within the whole picture
}

/** Blends photos into one picture. `ratio` is its format, such as "16x9". */
export const blendPhotos = (addresses: string[], ratio = '') => {
  const layers = addresses.map((address, n) => `<g opacity="${1 / (n + 1)}">${inset(address, n, 0, 600)}</g>`)
  return { type: 'image/svg+xml', bytes: svg(600, heightFromRatio(ratio) || 600, layers.join(''), 'slice', 600) }
}

/**
 * Returns the texts and pictures of a poster. Its file name says what it is about: "service501.png" a service, "person1003.png" a
 * professional, "card_face9003.png" a business card.
 */
function subjectOf(name: string) {
  const id = Number(/\d+/.exec(name)?.[0])
  const isCard = name.startsWith('card')
  const person = isCard ? personOf(id - 8000) : name.startsWith('person') && personOf(id)
  const service = serviceOf(id)
  if (person)
    return {
      cover: portraitOf(person.userId),
      title: `${person.name} · ${person.position}`,
      note: person.labels.join(' · ') || person.company,
      price: (!isCard && person.perMinute) || person.about,
      unit: '/分钟',
      caption: isCard ? person.company : '付费咨询',
      portrait: portraitOf(person.userId),
      hint: isCard ? '长按识别，收下我的名片' : '长按识别，马上接通',
    }
  const shop = shopOf(service?.storeId)
  return (
    service && {
      cover: service.image,
      title: service.name,
      note: [...service.tags.map(({ name }) => name), `已售${service.sold}`].join(' · '),
      price: service.price,
      unit: '',
      caption: shop?.name ?? 'Yondrel',
      portrait: portraitOf(shop?.userId),
      hint: '长按识别，查看详情',
    }
  )
}
function sharePoster(name: string) {
  const subject = subjectOf(name)
  if (!subject) return drawPicture('aboutUsBgImg')
  const { cover, title, note, price, unit, caption, portrait, hint } = subject
  const lines = title.match(/.{1,15}/gu)!.slice(0, 2)
  const foot = 790 + lines.length * 56
  return svg(
    750,
    foot + 330,
    background('#EAF0FF', '#FFFFFF') +
      `<clipPath id="k"><rect x="40" y="40" width="670" height="640" rx="28"/></clipPath><g clip-path="url(#k)">${inset(cover, 40, 25, 670)}</g>` +
      lines.map((line, n) => textAt(48, 756 + n * 56, 42, '#171A23', line, 'font-weight="700"')).join('') +
      textAt(48, foot - 18, 26, '#5F6675', note) +
      (typeof price === 'number'
        ? textAt(48, foot + 66, 34, '#F54243', '￥', 'font-weight="700"') +
          `<text x="84" y="${foot + 66}" font-size="62" font-weight="700" fill="#F54243">${price}<tspan font-size="28" font-weight="400">${unit}</tspan></text>`
        : textAt(48, foot + 58, 28, '#171A23', price.slice(0, 23))) +
      path(`M48 ${foot + 106}H702`, 'none', 'stroke="#DDE5F5" stroke-width="2" stroke-dasharray="8 8"') +
      `<clipPath id="f"><circle cx="92" cy="${foot + 196}" r="44"/></clipPath><g clip-path="url(#f)">${inset(portrait, 48, foot + 152, 88)}</g>` +
      textAt(156, foot + 188, 32, '#171A23', caption, 'font-weight="600"') +
      textAt(156, foot + 228, 25, '#5F6675', hint) +
      rect(524, foot + 126, 180, 180, '#fff', 16) +
      inset(`/files/qrcode${name}`, 532, foot + 134, 164),
  )
}

const CONTACT_ICONS = { mobile: 'Phone', email: 'Mail', detailAddress: 'MapPin' } as const
/**
 * Draws a poster of a business card. The simple layout shows the card in the middle of the poster, the other one shows its texts below the
 * picture.
 */
export function drawCardPoster(card: BusinessCard, layout: 1 | 2) {
  const isSimple = layout === PosterLayout.simple
  const ink = isSimple && card.bgimgStyle === 1 ? '#fff' : '#171A23'
  const [left, top] = isSimple ? [84, 390] : [48, 790]
  const company = [card.position, card.workUnit].filter(Boolean).join(' · ')
  const contacts = getContactLines(card, () => card.isPosterPrivate).filter(({ text }) => text)
  const face = card.bgimg
    ? inset(card.bgimg, 49, 350, 652).replace(/height="652"/, 'height="370"')
    : rect(48, 350, 654, 370, '#fff')
  return svg(
    750,
    isSimple ? 960 : 1300,
    rect(0, 0, 750, 1300, '#fff') +
      inset(card.posterBgimg || `card-poster-default${layout}.png`, 0, 0, 750) +
      (isSimple ? `<clipPath id="k"><rect x="48" y="350" width="654" height="370" rx="24"/></clipPath>` : '') +
      (isSimple ? `<g clip-path="url(#k)">${face}</g>` : '') +
      `<clipPath id="f"><circle cx="${left + 56}" cy="${top + 56}" r="56"/></clipPath><g clip-path="url(#f)">${inset(card.headImg || 'touristHeadImg.png', left, top, 112)}</g>` +
      textAt(left + 140, top + 50, 42, ink, card.name, 'font-weight="700"') +
      textAt(left + 140, top + 96, 26, ink, company.slice(0, 18), 'opacity=".75"') +
      contacts
        .map(({ field, text }, n) => {
          const y = top + 172 + n * 50
          return (
            iconAt(CONTACT_ICONS[field], left + 16, y - 9, 28, ink) + textAt(left + 48, y, 27, ink, text.slice(0, 21))
          )
        })
        .join('') +
      textAt(48, isSimple ? 850 : 1190, 25, '#5F6675', '长按识别二维码，查看更多名片信息') +
      inset(`qrcode${card.id}.png`, 532, isSimple ? 755 : 1095, 170),
  )
}

function invoice(id: string) {
  const { buyer, taxNumber, seller, items, total, time } = invoiceOf(id)
  const rows = items.slice(0, 8)
  const top = 260
  return makePdf({
    texts: [
      [196, 80, 22, '电子发票（普通发票）'],
      [60, 120, 10, `发票号码：2633 0000 00${id}`],
      [400, 120, 10, `开票日期：${time.slice(0, 10)}`],
      [60, 156, 11, `购买方：${buyer}`],
      [60, 178, 11, `统一社会信用代码：${taxNumber || '—'}`],
      [60, 206, 11, `销售方：${seller}`],
      [60, top - 14, 11, '项目名称'],
      [390, top - 14, 11, '数量'],
      [460, top - 14, 11, '金额（元）'],
      ...rows.flatMap(({ name, quantity, amount }, n): [number, number, number, string][] => [
        [60, top + 22 + n * 26, 10, name.slice(0, 28)],
        [396, top + 22 + n * 26, 10, String(quantity)],
        [460, top + 22 + n * 26, 10, amount],
      ]),
      [60, top + 264, 13, `价税合计：￥${total}`],
      [60, top + 310, 10, '本发票由沙盒平台开具，仅供演示。'],
    ],
    lines: [136, 218, top, top + 240, top + 280].map(y => [50, y, 545, y]),
  })
}

/** Returns a poster or an invoice, by its path below /files/papers/. */
export function createPosterOrInvoice(path: string) {
  const name = path.split('/').pop()!
  return name.endsWith('.pdf')
    ? { type: 'application/pdf', bytes: invoice(/\d+/.exec(name)![0]) }
    : { type: 'image/svg+xml', bytes: sharePoster(name) }
}
