import type { CollectionEntry, HistoryEntry } from '@/api/library/saved'
import { ReaderTextType } from '@/api/writing/document'
import { env, globalData } from '@/env'
import { getWorkPictureUrls } from '@/services/works/workPictures'
import { buildURL } from '@/utils/pages/buildURL'
import { formatPrice } from '@/utils/text/money'
import { parseJson, splitUrls } from '@/utils/text/text'
import { formatRowTime } from '@/utils/text/time'
import type { Id } from '@/utils/text/id'

export type CollectionOrHistoryEntry = CollectionEntry & HistoryEntry
export type SavedListName = 'collections' | 'history'
/** A collected or viewed item, as it was when the user collected or viewed it. Its fields depend on its kind. */
export type SavedItemSnapshot = Record<string, unknown>
/** An entry of the user's collection or history, with the item that the entry is about. */
export interface SavedEntry {
  entry: CollectionOrHistoryEntry
  item: SavedItemSnapshot
  kind: string
}
export const readSavedEntry = (entry: CollectionOrHistoryEntry, list: SavedListName): SavedEntry => ({
  entry,
  item: parseJson<SavedItemSnapshot>(entry.paramJson, {}),
  kind: (list === 'collections' ? entry.bizType : entry.dataType) ?? '',
})

const WORK = 'YC'
const TEMPLATE = 'MB'
/** The values of `showType`: what a work or a template consists of. */
const ShowType = { text: 1, pictures: 3, video: 4 }
/** The value of `topUserType` for library documents. */
const LIBRARY = 1
/** The value of `architectUserType` when a person offers the item, not a company. */
const PERSON = 1
const PLATFORM = 'Yondrel'
/** Returns the first value that isn't empty, as text. */
const text = (...values: unknown[]) => {
  const found = values.find(value => value !== undefined && value !== null && value !== '')
  return found === undefined ? '' : String(found)
}
const count = (value: unknown) => text(value, 0)
/** Returns a list that the platform sends either as an array or as a text with commas. */
const listOf = (value: unknown) => (Array.isArray(value) ? value.filter(Boolean) : splitUrls(text(value)))
const brand = ({ intelligence }: SavedItemSnapshot) => (Number(intelligence) === 1 ? env.AI_LAB : PLATFORM)
/** A link to the person who offers the item; no link when a company offers it. */
const providerLink = (item: SavedItemSnapshot, name: unknown) =>
  Number(item.architectUserType) === PERSON
    ? [
        {
          text: text(name),
          to: buildURL('/pages_three_level/Resume/Resume', { infoData: text(item.userId), type: 1 }),
        },
      ]
    : []
/** Returns the heart, the rating and the comments that are shown below a service or a tool in the user's collection (收藏). */
const ratingLinks = (saved: SavedEntry, id: unknown, comments: unknown) => ({
  heart: true,
  score: {
    text: count(saved.item.star),
    to: buildURL('/pages_three_level/userRate/userRate', { id: text(id), type: 3 }),
  },
  comments: { text: count(comments), to: savedComments(saved) },
})
const pictureOf = (name: unknown, folder = globalData.yxUrl) =>
  /^(https?:)?\//.test(text(name)) ? text(name) : folder + text(name, 'yx_service.png')

/** What the user's collection (收藏) and his browsing history show of an item. `title` and `text` may contain HTML. */
export interface SavedPreview {
  title: string
  text?: string
  pictures?: string[]
  /** Texts that are written onto the picture of the item. */
  words?: string[]
  video?: boolean
  facts?: string[]
  /** The author, who is shown above the title. */
  author?: { name: string; src: string }
  price?: string
  /** The price of the item before a discount. */
  original?: string
  /** Shows a heart with which the user removes the item from his collection. */
  heart?: boolean
  /** Links to other pages, shown below the item. */
  labels?: Link[]
  score?: Link
  comments?: Link
}
interface Link {
  text: string
  to: string
}
/** Returns what the collection or the history shows of an item; undefined for kinds of items that aren't shown. */
export function previewOfSavedEntry(saved: SavedEntry, list: SavedListName): SavedPreview | undefined {
  const { entry, item, kind } = saved
  const isCollection = list === 'collections'
  switch (kind) {
    case 'MDPV':
      return {
        title: text(item.mainHead, item.title),
        text: text(item.contentValidity),
        pictures: listOf(item.images)
          .slice(0, 1)
          .map(path => pictureOf(path, env.ALI_CLOUD.OSS.BASE_URL)),
        facts: [text(item.author), text(item.title)],
      }
    case 'ZW':
      return {
        title: text(item.mainHead, item.title),
        text: text(item.text),
        facts: [`热度${count(item.hot)}`, formatRowTime(text(item.publishTime)), text(item.origin)],
        labels: listOf(item.labels).map(label => {
          const title = text(label.label, label)
          return { text: `#${title}`, to: buildURL('/pages_invoice/moreMaterial/moreMaterial', { title }) }
        }),
      }
    case WORK:
    case TEMPLATE: {
      const showType = Number(entry.showType ?? item.showType)
      const pictures = getWorkPictureUrls(listOf(item.imgs).join()).slice(0, showType === ShowType.pictures ? 3 : 1)
      const comments = isCollection ? item.commemtNum : text(item.comment, item.commemtNum)
      return {
        title: text(item.titleName, entry.titleName, entry.title),
        text: showType === ShowType.text ? text(item.content, entry.remark) : undefined,
        ...(showType !== ShowType.text && { pictures: pictures.length ? pictures : [text(item.img)].filter(Boolean) }),
        video: showType === ShowType.video,
        facts: [
          `${count(item.readNum)}阅读`,
          `${count(comments)}评论`,
          formatRowTime(text(isCollection ? entry.createTime : entry.bizCreateTime, item.createTime)),
        ],
      }
    }
    case 'SCJ':
      return {
        title: `${text(item.keyword)}素材集`,
        text: text(item.content),
        facts: [`热度${count(item.hot)}`, formatRowTime(text(item.publishTime))],
        heart: isCollection,
      }
    case 'WK':
      return {
        title: text(isCollection ? entry.title : entry.titleName, item.title),
        text: text(item.content),
        facts: [`来源：${text(item.origin)}`, formatRowTime(text(entry.bizCreateTime, item.bizCreateTime))],
        heart: isCollection,
      }
    case 'BZFW':
    case 'ZYFW':
      return {
        title: text(item.servicesName, item.name),
        text: text(item.brief, entry.remark),
        pictures: [pictureOf(item.img)],
        price: `${formatPrice(text(item.minPrice, item.price))}起`,
        facts: [
          brand(item),
          ...(Number(item.salesVolume) || !isCollection ? [`已售：${count(item.salesVolume)}`] : []),
        ],
        labels: providerLink(item, item.realName),
        ...(isCollection && (item.productId ? { heart: true } : ratingLinks(saved, entry.bizId, item.contents))),
      }
    case 'YJCW':
      return {
        title: text(item.name, item.title),
        text: text(item.condition),
        pictures: [pictureOf(item.url)],
        words: listOf(item.pictureTexts),
        price: formatPrice(text(item.price)),
        original: Number(item.originalPrice) ? formatPrice(text(item.originalPrice)) : undefined,
        facts: [brand(item), ...(Number(item.salesVolume) ? [`已售：${text(item.salesVolume)}`] : [])],
        labels: providerLink(item, item.author),
        ...(isCollection && ratingLinks(saved, item.id, item.commentNum)),
      }
    case 'yxvb':
      return {
        title: text(item.titleName),
        text: text(item.content),
        author: { name: PLATFORM, src: text(item.headImg) },
      }
  }
}

// --- the pages that the items open ---
const TEXT = '/pages_secondary/textDetails/textDetails'
const TOOL = '/pages_three_level/AIdetail/AIdetail'
const SERVICE = '/pages_three_level/buyServeDetails/buyServeDetails'
const HOSTED = '/pages_invoice/trusteeshipPage/trusteeshipPage'
const HOSTED_SERVICE = 2

/**
 * A page that opens when the user taps a tool, or its comments, in his collection (收藏) or history. It applies to tools whose `labelId`
 * contains `within`.
 */
interface ToolPage {
  within: string
  route: string
  query?: object
}
/**
 * The pages that open when the user taps a tool in his collection (收藏) or history. If several entries match the tool, the last one is used.
 */
const toolPages: ToolPage[] = [
  { within: '', route: TOOL, query: { type: 1 } },
  { within: 'AIGCgao0002-006', route: '/pages_three_level/statisticsDetails/statisticsDetails' },
  { within: 'AIGCgao0002-002-001', route: '/pages_three_level/documentWritingPage/documentWritingPage' },
  { within: 'AIGCgao0002-012-005', route: '/pages_AIAid/propertyTax/propertyTax', query: { type: 1 } },
]
const toolCommentPages: ToolPage[] = [toolPages[0]!, toolPages[1]!, { ...toolPages[2]!, within: 'AIGCgao0002-002' }]
function toolUrl(pages: ToolPage[], item: SavedItemSnapshot, more: object = {}) {
  const labelId = text(item.labelId)
  const { route, query } = pages.filter(({ within }) => labelId.includes(within)).pop()!
  return buildURL(route, { labelId, ...query, ...more })
}
const topicOf = (from: Record<string, unknown>, changes: object = {}) =>
  JSON.stringify({
    bizid: from.bizid ?? from.bizId,
    dataType: from.dataType,
    textMd5: from.textMd5,
    topUserType: from.topUserType,
    tyxTopicId: from.tyxTopicId ?? from.bizId,
    ...changes,
  })

/**
 * Returns the address of the page that a saved or viewed item opens. The kind of the item decides which fields of `item` and `entry` the
 * address contains.
 */
export function pageUrlOfSavedEntry({ entry, item, kind }: SavedEntry, list: SavedListName): string {
  // products of shops and published works have pages of their own
  if (item.productId)
    return buildURL('/pages_potential_stores/preview/preview', { buyId: item.productId as Id, type: 21 })
  if (item.workId)
    return buildURL('/pages_first_one/videoList/videoList', { id: item.workId as Id, isManageWorks: false })
  const isCollection = list === 'collections'
  const usesItem =
    (kind === WORK || kind === TEMPLATE) &&
    !(isCollection && kind === TEMPLATE && Number(entry.showType) === ShowType.pictures)
  const target = (usesItem ? { ...item } : { ...entry }) as Record<string, unknown>
  const itemJson = JSON.stringify(item)
  const isPicture = target.dataType === WORK && Number(target.showType) === ShowType.pictures
  if (isPicture && (isCollection || target.aiImgWorkId))
    return buildURL('/pages_draw/searchList/searchList', {
      workId: target.aiImgWorkId as Id,
      is_self: 0,
      lookUserId: target.tyxTopicId as Id,
    })
  switch (usesItem ? '' : kind) {
    case 'KXJ':
      return buildURL('/pages_secondary/topicFalshDetail/topicFalshDetail', { falshItem: itemJson })
    case 'SCJ':
      return buildURL('/pages_secondary/topicSucaiDetail/topicSucaiDetail', { sucaiItem: itemJson })
    case 'MDPV':
      return buildURL(TEXT, { type: ReaderTextType.news, textMd5: text(target.textMd5, item.textMd5) })
    case 'AIGC':
      return buildURL('/pages_three_level/aigcDetails/aigcDetails', { aigcId: text(entry.bizId, entry.aigcId) })
    case 'yxvb':
      return buildURL(TEXT, {
        type: ReaderTextType.library,
        topicItem: isCollection
          ? topicOf(target, { bizid: item.bizid, textMd5: item.textMd5, dataType: 'yxvb' })
          : JSON.stringify(item),
      })
    case 'WK':
      return buildURL('/pages_secondary/informationBaseDetails/informationBaseDetails', {
        md5Label: text(item.textMd5),
        type: ReaderTextType.library,
        topicItem: topicOf(target, { bizid: entry.bizId, textMd5: item.textMd5, dataType: 'WK' }),
      })
    case 'BZFW':
    case 'ZYFW':
      if (Number(item.bizType) === HOSTED_SERVICE) return buildURL(HOSTED, { id: text(item.servicesId), obj: itemJson })
      if (!isCollection && !Number(entry.tyxTopicId))
        return buildURL(TOOL, { serviceId: text(item.serviceId, item.id), type: 2, obj: itemJson })
      return buildURL(SERVICE, { id: text(isCollection ? entry.bizId : item.servicesId), serveObj: itemJson })
    case 'YJCW':
      return toolUrl(toolPages, item)
    case 'ZW':
      return buildURL('/pages_invoice/materialDetails/materialDetails', {
        esId: text(item.esId),
        data: itemJson,
        titleName: text(item.tabName),
        dataType: 'ZW',
        paramJson: itemJson,
      })
    default:
      return buildURL(TEXT, {
        type: Number(target.topUserType) === LIBRARY ? ReaderTextType.library : ReaderTextType.template,
        topicItem: topicOf(target, { dataType: (isCollection && target.bizType) || target.dataType }),
      })
  }
}

/** Returns the address of the page with the comments on a collected service or tool. */
function savedComments({ item, kind }: SavedEntry): string {
  if (kind === 'YJCW') return toolUrl(toolCommentPages, item, { comment: true })
  const isHosted = Number(item.bizType) === HOSTED_SERVICE
  return buildURL(isHosted ? HOSTED : SERVICE, {
    id: text(item.servicesId),
    [isHosted ? 'obj' : 'serveObj']: JSON.stringify(item),
    isComment: true,
  })
}
