// The information library: its categories, its data packages with their texts, and the subscriptions of each user
import { packageSubscript, packageSubscriptList } from '@/api/home/apps'
import * as calls from '@/api/library/texts'
import type { LibraryCategory, LibraryText } from '@/api/writing/document'
import { answer, answerPublicly, answerPagePublicly } from '../answers'
import { getAllLibraryTexts, textSources } from '../library/texts'
import { ago } from '../clock'
import { parseTable, createSandboxData } from '../sandboxData'

/** Each category has a name, a label, subcategories and data packages. */
const tree = parseTable<[string, string, string, string]>(`
党内法规|ZLdangnfg00001|党章 准则 条例|党章与准则 纪律处分条例 干部选拔任用 基层组织工作 巡视工作
法律法规|WKfalfg00001|民法 劳动法 公司法|民法典分编 劳动合同 公司治理 知识产权
政策文件|WKzhengcwj00001|财税 就业|小微企业减税 稳岗就业 数字经济
工作报告|WKgongzbg00001||政府工作报告 年度总结范例
模板|ZLmob00001|合同 简历|合同模板 简历模板 会议通知模板`).map(([name, label, below, packages]) => ({
  name,
  label,
  below: below.split(' ').filter(Boolean),
  packages: packages.split(' '),
}))
/**
 * Builds one node of the category tree. `isLeaf` is 1 for a node without children and 0 otherwise.
 * `addNum` is only a start value here: `getLibraryCategories` replaces it for the top level, while
 * subcategories keep 0.
 */
const category = (
  id: number,
  parentId: number,
  conName: string,
  labelId: string,
  children: LibraryCategory[] = [],
) => ({
  id,
  parentId,
  conName,
  labelId,
  img: `/files/yx/library${id}_banner.png`,
  addNum: 0,
  isLeaf: children.length ? (0 as const) : (1 as const),
  children,
})
/**
 * Ids and labels follow from the position in the table. The second category gets the id 2, its
 * subcategories get 200, 201 and 202 with `parentId` 2, and their labels are WKfalfg00001-0 to
 * WKfalfg00001-2. The packages build the same labels for `under`, so both places must change
 * together.
 */
const categories = tree.map(({ name, label, below }, index) =>
  category(
    index + 1,
    12,
    name,
    label,
    below.map((child, place) => category((index + 1) * 100 + place, index + 1, child, `${label}-${place}`)),
  ),
)
/**
 * `under` lists the labels below which a package is found: its category and, in turn, one of the
 * subcategories. The fourth package of the second category gets the id 2003, `hot` 3200 - 951 =
 * 2249 and, because 3 % 3 is 0, the first subcategory. A category without subcategories puts only
 * its own label there.
 */
const packages = tree.flatMap(({ label, below, packages: names }, index) =>
  names.map((conName, place) => ({
    id: (index + 1) * 1000 + place,
    conName,
    labelId: `${label}-p${place}`,
    img: `/files/goods/${['contract-blue', 'chart-teal', 'poster-sand', 'contract-violet', 'chart-ink'][(index + place) % 5]}.png`,
    hot: 3200 - place * 317,
    under: [label, ...(below.length ? [`${label}-${place % below.length}`] : [])],
  })),
)

/** Each text has a name, a first sentence, and the data package to which it belongs. */
const textTable = parseTable<[string, string, string]>(`
关于进一步规范合同管理工作的通知|各部门应当在合同签订前完成<b>主体资格</b>、履约能力与争议条款的审查。|公司治理
优化营商环境若干措施|围绕市场准入、要素保障与政务服务，提出<em>二十条</em>具体举措。|数字经济
年度重点工作任务分解方案|把全年目标分解到季度、责任到人，按月通报进度。|政府工作报告
劳动争议调解办法|当事人可以就劳动报酬、工伤医疗费、经济补偿等事项申请调解。|劳动合同
数据安全管理实施细则|对重要数据实行分类分级保护，定期开展风险评估。|数字经济
合同法律常用条文摘录|签合同前最该读的几条：要约、承诺、违约责任与解除。|民法典分编
小微企业税费优惠汇编|按税种列出条件、幅度与申报方式，一页一项。|小微企业减税
稳岗返还申领办法|不裁员、少裁员的企业，可以领回一部分失业保险费。|稳岗就业
商标注册申请指南|从查询到领证，每一步要交什么、等多久。|知识产权
部门年度总结范例|先说结果，再说做法，最后说不足与打算。|年度总结范例
政府工作报告起草要点|结构、数据与表述三方面的要求，附常见错误。|政府工作报告
基层组织生活工作指引|把会开短、把事议清、把决定落到人。|基层组织工作
干部选拔任用工作流程|六个步骤的材料清单与时间要求。|干部选拔任用
纪律处分案例选编|以案说规，讲清界限在哪里。|纪律处分条例
巡视整改工作方案|对照反馈意见建立台账，限期整改。|巡视工作
章程学习辅导提纲|分两讲学习，每讲附思考题。|党章与准则`)
/** All texts of the library. `label` is the `labelId` of the data package to which the text belongs. */
const texts = textTable.map(([fileName, nodeText, inPackage], index): LibraryText & { label: string } => {
  // Multiplying by 5 before taking the remainder scatters the ages: 0, 5, 3, 1, 6, 4, 2, then 0
  // again. Texts 0, 7 and 14 therefore count as published today, which gives `addNum` something to
  // count. The third column of the table must be the exact name of a package, or the lookup of
  // `label` below throws while the module loads.
  const createTime = ago((index * 5) % 7)
  return {
    textMd5: `text${index}`,
    bizid: index,
    dataType: 'WK',
    topUserType: 1,
    tyxTopicId: 1,
    fileName,
    nodeText,
    hot: 940 - index * 31,
    createTime,
    publishTime: createTime.slice(0, 10),
    origin: '政策法规司',
    authoritative: 98 - index,
    label: packages.find(({ conName }) => conName === inPackage)!.labelId,
  }
})
/**
 * Each sentence borrows the remaining fields, such as `bizid`, `hot` and the times, from the text
 * at the same position, so there must be at least as many texts as sentences.
 */
const sentences = [
  '<p>行之力则知愈进，知之深则行愈达。</p>',
  '<p>图难于其易，为大于其细。</p>',
  '<p>治国有常，而利民为本。</p>',
].map((nodeText, index): LibraryText => ({
  ...texts[index]!,
  textMd5: `sentence${index}`,
  nodeText,
  fileName: ['论语集注', '道德经', '淮南子'][index]!,
}))
const topics: calls.HotTopicRow[] = ['乡村振兴', '数字政府', '科技创新', '基层治理'].map((keyword, index) => ({
  keyword,
  libraryName: '申论',
  content: `围绕${keyword}整理的最新动态、典型案例与权威表述。`,
  hot: 18 - index * 5,
  publishTime: ago(1),
  dataType: 'KX',
  collection: index === 1,
}))
/**
 * `subscribed` holds keys of the form user/label. `slice(5, 8)` skips the five packages of the
 * first category and takes the first three of the second.
 */
const library = createSandboxData(() => ({
  categories,
  packages,
  texts,
  sentences,
  topics,
  subscribed: new Set(['1002/ZLdangnfg00001-p1', ...packages.slice(5, 8).map(({ labelId }) => `1003/${labelId}`)]),
}))

export const getLibraryTexts = () => library.texts
// Registers functions instead of arrays, so that each call reads what `library` holds at that
// moment.
textSources.push(getLibraryTexts, () => library.sentences)
/**
 * Returns the texts of a data package; `undefined` for an unknown label. A package of templates contains the templates whose names contain
 * the first two characters of its own name.
 */
export function textsOfPackage(label: string) {
  const item = library.packages.find(({ labelId }) => labelId === label)
  // The texts above all have the type WK, so templates are looked up among the texts of all
  // sources. For 合同模板, a template matches if its name contains 合同.
  return item && label.startsWith('ZLmob')
    ? getAllLibraryTexts().filter(
        ({ dataType, fileName }) => dataType === 'MB' && fileName.includes(item.conName.slice(0, 2)),
      )
    : item && library.texts.filter(text => text.label === label)
}
/**
 * Works for a category as well as for a subcategory, because `under` contains both labels. An
 * unknown label gives an empty list. The `!` holds because the labels come from the packages
 * themselves.
 */
const textsUnder = (label: string) =>
  library.packages.filter(({ under }) => under.includes(label)).flatMap(({ labelId }) => textsOfPackage(labelId)!)
/** Returns the categories of the library. `addNum` is the number of texts that were published today. */
export const getLibraryCategories = () =>
  library.categories.map(category => ({
    ...category,
    addNum: textsUnder(category.labelId).filter(({ publishTime }) => publishTime === ago(0).slice(0, 10)).length,
  }))

/**
 * Takes `under` out of the row, since it serves only the lookups here. In `subscriptionStatus`, 0
 * means subscribed and 1 means not subscribed.
 */
const packageFor = (
  { under: _, ...item }: (typeof packages)[number],
  userId: string | number,
): calls.LibraryPackage => ({
  ...item,
  contentNum: textsOfPackage(item.labelId)!.length,
  subscriptionStatus: library.subscribed.has(`${userId}/${item.labelId}`) ? 0 : 1,
})
export const dataPackagesFor = (userId: string | number) => library.packages.map(item => packageFor(item, userId))

answerPublicly(calls.newYxLibrary, getLibraryCategories)
answerPagePublicly(calls.applicationPageData, (body, { user }) =>
  library.packages.filter(({ under }) => under.includes(body.labelId)).map(item => packageFor(item, user.userId)),
)
answer(packageSubscript, ({ infoDbNumber, status }, { user }) => {
  const key = `${user.userId}/${infoDbNumber}`
  // `status` has the same meaning as `subscriptionStatus`: 0 subscribes, another number
  // unsubscribes. `Number` is needed because the text "0" would otherwise count as true.
  if (Number(status)) library.subscribed.delete(key)
  else library.subscribed.add(key)
})
answerPagePublicly(packageSubscriptList, body =>
  library.packages
    .filter(({ labelId }) => library.subscribed.has(`${body.userId}/${labelId}`))
    .map(({ id, img, hot, conName, labelId, under }) => ({
      id,
      img,
      hot,
      contentNum: textsOfPackage(labelId)!.length,
      infoDbName: conName,
      infoDbNumber: labelId,
      conName: library.categories.find(category => under.includes(category.labelId))!.conName,
    })),
)

/** Sorts texts by how popular, how reliable or how new they are. */
export const sortTexts = <Text extends LibraryText>(
  texts: Text[],
  { field, sort }: { field: string; sort: string },
) => {
  // A `field` other than the two named here sorts by the time of creation.
  const sortValue = (text: LibraryText) =>
    field === 'hot' ? text.hot! : field === 'authoritative' ? Number(text.authoritative) : Date.parse(text.createTime!)
  // Sorts a copy, because `sort` works in place and callers pass `library.texts` itself. Any
  // `sort` other than ASC gives descending order.
  return [...texts].sort((a, b) => (sortValue(a) - sortValue(b)) * (sort === 'ASC' ? 1 : -1))
}
// The label is tried as a package first and then as a category. `??` moves on only for
// `undefined`, so a known package without texts gives an empty page. Without a label, all texts
// are listed.
answerPagePublicly(calls.libraryTextPage, ({ labelId, ...order }) =>
  sortTexts(labelId ? (textsOfPackage(String(labelId)) ?? textsUnder(String(labelId))) : library.texts, order),
)

answerPagePublicly(calls.libraryGoldTextPage, () => library.sentences)
const hot = () => ({ records: library.topics, total: library.topics.length })
answerPublicly(calls.aigcFlashListHot, hot)
answerPublicly(calls.listHotMaterial, hot)
