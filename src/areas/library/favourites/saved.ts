import type { CollectionEntry, HistoryEntry } from '@/api/library/saved'
import { ReaderType } from '@/api/writing/document'
import { env, globalData } from '@/env'
import { workPictures } from '@/services/works/workPictures'
import { buildURL } from '@/utils/pages/buildURL'
import { money, parseJson, splitUrls } from '@/utils/text/text'
import { rowTime } from '@/utils/text/time'
import type { Id } from '@/utils/text/id'

export type Entry = CollectionEntry & HistoryEntry
export type SavedList = 'collections' | 'history'
/** The thing itself, as it was when it was collected or seen. Each kind has fields of its own. */
export type SavedThing = Record<string, unknown>
export interface Saved {
  entry: Entry
  item: SavedThing
  kind: string
}
export const readSaved = (entry: Entry, list: SavedList): Saved => ({
  entry,
  item: parseJson<SavedThing>(entry.paramJson, {}),
  kind: (list === 'collections' ? entry.bizType : entry.dataType) ?? '',
})

const WORK = 'YC'
const TEMPLATE = 'MB'
/** The `showType` of works and templates. */
const ShowType = { text: 1, pictures: 3, video: 4 }
/** The `topUserType` of a text of the library, and the `architectUserType` of a person. */
const LIBRARY = 1
const PERSON = 1
const PLATFORM = 'Yondrel'
const text = (...values: unknown[]) => {
  const found = values.find(value => value !== undefined && value !== null && value !== '')
  return found === undefined ? '' : String(found)
}
const count = (value: unknown) => text(value, 0)
/** The platform sends a list as an array, or as one text with commas. */
const several = (value: unknown) => (Array.isArray(value) ? value.filter(Boolean) : splitUrls(text(value)))
const brand = ({ intelligence }: SavedThing) => (Number(intelligence) === 1 ? env.AI_LAB : PLATFORM)
/** The person who offers it, with the way to his page; nobody where a company does. */
const provider = (item: SavedThing, name: unknown) =>
  Number(item.architectUserType) === PERSON
    ? [
        {
          text: text(name),
          to: buildURL('/pages_three_level/Resume/Resume', { infoData: text(item.userId), type: 1 }),
        },
      ]
    : []
const opinions = (saved: Saved, id: unknown, comments: unknown) => ({
  heart: true,
  score: {
    text: count(saved.item.star),
    to: buildURL('/pages_three_level/userRate/userRate', { id: text(id), type: 3 }),
  },
  comments: { text: count(comments), to: savedComments(saved) },
})
const pictureOf = (name: unknown, folder = globalData.yxUrl) =>
  /^(https?:)?\//.test(text(name)) ? text(name) : folder + text(name, 'yx_service.png')

/** How a row looks; nothing for a kind that the lists do not know. `text` and `title` may be markup. */
export interface SavedLook {
  title: string
  text?: string
  pictures?: string[]
  /** Written on its picture. */
  words?: string[]
  video?: boolean
  facts?: string[]
  /** The author, who stands above the rest. */
  author?: { name: string; src: string }
  price?: string
  /** What it cost before. */
  original?: string
  /** The user can take it out of the collection by a heart. */
  heart?: boolean
  /** Parts of the row that lead to pages of their own. */
  labels?: Way[]
  score?: Way
  comments?: Way
}
interface Way {
  text: string
  to: string
}
export function savedLook(saved: Saved, list: SavedList): SavedLook | undefined {
  const { entry, item, kind } = saved
  const collected = list === 'collections'
  switch (kind) {
    case 'MDPV':
      return {
        title: text(item.mainHead, item.title),
        text: text(item.contentValidity),
        pictures: several(item.images)
          .slice(0, 1)
          .map(path => pictureOf(path, env.ALI_CLOUD.OSS.BASE_URL)),
        facts: [text(item.author), text(item.title)],
      }
    case 'ZW':
      return {
        title: text(item.mainHead, item.title),
        text: text(item.text),
        facts: [`热度${count(item.hot)}`, rowTime(text(item.publishTime)), text(item.origin)],
        labels: several(item.labels).map(label => {
          const title = text(label.label, label)
          return { text: `#${title}`, to: buildURL('/pages_invoice/moreMaterial/moreMaterial', { title }) }
        }),
      }
    case WORK:
    case TEMPLATE: {
      const form = Number(entry.showType ?? item.showType)
      const pictures = workPictures(several(item.imgs).join()).slice(0, form === ShowType.pictures ? 3 : 1)
      const comments = collected ? item.commemtNum : text(item.comment, item.commemtNum)
      return {
        title: text(item.titleName, entry.titleName, entry.title),
        text: form === ShowType.text ? text(item.content, entry.remark) : undefined,
        ...(form !== ShowType.text && { pictures: pictures.length ? pictures : [text(item.img)].filter(Boolean) }),
        video: form === ShowType.video,
        facts: [
          `${count(item.readNum)}阅读`,
          `${count(comments)}评论`,
          rowTime(text(collected ? entry.createTime : entry.bizCreateTime, item.createTime)),
        ],
      }
    }
    case 'SCJ':
      return {
        title: `${text(item.keyword)}素材集`,
        text: text(item.content),
        facts: [`热度${count(item.hot)}`, rowTime(text(item.publishTime))],
        heart: collected,
      }
    case 'WK':
      return {
        title: text(collected ? entry.title : entry.titleName, item.title),
        text: text(item.content),
        facts: [`来源：${text(item.origin)}`, rowTime(text(entry.bizCreateTime, item.bizCreateTime))],
        heart: collected,
      }
    case 'BZFW':
    case 'ZYFW':
      return {
        title: text(item.servicesName, item.name),
        text: text(item.brief, entry.remark),
        pictures: [pictureOf(item.img)],
        price: `￥${money(text(item.minPrice, item.price))}起`,
        facts: [brand(item), ...(Number(item.salesVolume) || !collected ? [`已售：${count(item.salesVolume)}`] : [])],
        labels: provider(item, item.realName),
        ...(collected && (item.productId ? { heart: true } : opinions(saved, entry.bizId, item.contents))),
      }
    case 'YJCW':
      return {
        title: text(item.name, item.title),
        text: text(item.condition),
        pictures: [pictureOf(item.url)],
        words: several(item.pictureTexts),
        price: `￥${money(text(item.price))}`,
        original: Number(item.originalPrice) ? `￥${money(text(item.originalPrice))}` : undefined,
        facts: [brand(item), ...(Number(item.salesVolume) ? [`已售：${text(item.salesVolume)}`] : [])],
        labels: provider(item, item.author),
        ...(collected && opinions(saved, item.id, item.commentNum)),
      }
    case 'yxvb':
      return {
        title: text(item.titleName),
        text: text(item.content),
        author: { name: PLATFORM, src: text(item.headImg) },
      }
  }
}

// --- where a tap leads ---
const TEXT = '/pages_secondary/textDetails/textDetails'
const TOOL = '/pages_three_level/AIdetail/AIdetail'
const SERVICE = '/pages_three_level/buyServeDetails/buyServeDetails'
const HOSTED = '/pages_invoice/trusteeshipPage/trusteeshipPage'
const HOSTED_SERVICE = 2

interface ToolPage {
  within: string
  route: string
  query?: object
}
/** Of several that match, the last one counts. */
const toolPages: ToolPage[] = [
  { within: '', route: TOOL, query: { type: 1 } },
  { within: 'AIGCgao0002-006', route: '/pages_three_level/statisticsDetails/statisticsDetails' },
  { within: 'AIGCgao0002-002-001', route: '/pages_three_level/documentWritingPage/documentWritingPage' },
  { within: 'AIGCgao0002-012-005', route: '/pages_AIAid/propertyTax/propertyTax', query: { type: 1 } },
]
const toolCommentPages: ToolPage[] = [toolPages[0]!, toolPages[1]!, { ...toolPages[2]!, within: 'AIGCgao0002-002' }]
function toolUrl(pages: ToolPage[], item: SavedThing, more: object = {}) {
  const labelId = text(item.labelId)
  const { route, query } = pages.findLast(({ within }) => labelId.includes(within))!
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

/** The page of a collected or seen thing. A work or a template is opened by its own fields, all others by those of their entry in the list. */
export function savedTarget({ entry, item, kind }: Saved, list: SavedList): string {
  // what shops sell and people publish has pages of its own
  if (item.productId)
    return buildURL('/pages_potential_stores/preview/preview', { buyId: item.productId as Id, type: 21 })
  if (item.workId)
    return buildURL('/pages_first_one/videoList/videoList', { id: item.workId as Id, isManageWorks: false })
  const collected = list === 'collections'
  const byItem =
    (kind === WORK || kind === TEMPLATE) &&
    !(collected && kind === TEMPLATE && Number(entry.showType) === ShowType.pictures)
  const target = (byItem ? { ...item } : { ...entry }) as Record<string, unknown>
  const whole = JSON.stringify(item)
  const isPicture = target.dataType === WORK && Number(target.showType) === ShowType.pictures
  if (isPicture && (collected || target.aiImgWorkId))
    return buildURL('/pages_draw/searchList/searchList', {
      workId: target.aiImgWorkId as Id,
      is_self: 0,
      lookUserId: target.tyxTopicId as Id,
    })
  switch (byItem ? '' : kind) {
    case 'KXJ':
      return buildURL('/pages_secondary/topicFalshDetail/topicFalshDetail', { falshItem: whole })
    case 'SCJ':
      return buildURL('/pages_secondary/topicSucaiDetail/topicSucaiDetail', { sucaiItem: whole })
    case 'MDPV':
      return buildURL(TEXT, { type: ReaderType.news, textMd5: text(target.textMd5, item.textMd5) })
    case 'AIGC':
      return buildURL('/pages_three_level/aigcDetails/aigcDetails', { aigcId: text(entry.bizId, entry.aigcId) })
    case 'yxvb':
      return buildURL(TEXT, {
        type: ReaderType.library,
        topicItem: collected
          ? topicOf(target, { bizid: item.bizid, textMd5: item.textMd5, dataType: 'yxvb' })
          : JSON.stringify(item),
      })
    case 'WK':
      return buildURL('/pages_secondary/informationBaseDetails/informationBaseDetails', {
        md5Label: text(item.textMd5),
        type: ReaderType.library,
        topicItem: topicOf(target, { bizid: entry.bizId, textMd5: item.textMd5, dataType: 'WK' }),
      })
    case 'BZFW':
    case 'ZYFW':
      if (Number(item.bizType) === HOSTED_SERVICE) return buildURL(HOSTED, { id: text(item.servicesId), obj: whole })
      if (!collected && !Number(entry.tyxTopicId))
        return buildURL(TOOL, { serviceId: text(item.serviceId, item.id), type: 2, obj: whole })
      return buildURL(SERVICE, { id: text(collected ? entry.bizId : item.servicesId), serveObj: whole })
    case 'YJCW':
      return toolUrl(toolPages, item)
    case 'ZW':
      return buildURL('/pages_invoice/materialDetails/materialDetails', {
        esId: text(item.esId),
        data: whole,
        titleName: text(item.tabName),
        dataType: 'ZW',
        paramJson: whole,
      })
    default:
      return buildURL(TEXT, {
        type: Number(target.topUserType) === LIBRARY ? ReaderType.library : ReaderType.template,
        topicItem: topicOf(target, { dataType: (collected && target.bizType) || target.dataType }),
      })
  }
}

/** What others say about a collected service or tool. */
function savedComments({ item, kind }: Saved): string {
  if (kind === 'YJCW') return toolUrl(toolCommentPages, item, { comment: true })
  const isHosted = Number(item.bizType) === HOSTED_SERVICE
  return buildURL(isHosted ? HOSTED : SERVICE, {
    id: text(item.servicesId),
    [isHosted ? 'obj' : 'serveObj']: JSON.stringify(item),
    isComment: true,
  })
}
