// what a shop's people see first: its figures, its settings, their tasks and notices, and who works there
import { groupBy, sortBy } from 'es-toolkit'
import {
  type StoreModuleFigures,
  getUserStoreData,
  storeData,
  storeModuleData,
  storeReportData,
} from '@/api/shop/report'
import { modifyStoreInfo, queryStoreInfo } from '@/api/shop/shop'
import {
  type NoticeGroup,
  type WorkbenchNotice,
  getWorkbenchInformMsg,
  getWorkbenchMsgGroup,
  initCatalogue,
  storeAddressBook,
} from '@/api/team'
import { sameId, type Id } from '@/utils/text/id'
import { sumYuan } from '@/utils/text/text'
import { answer, done, pageOf, Refusal } from '../answers'
import type { Account } from '../accounts'
import { spentOn } from '../funds/settlements'
import { ordersOf, salesOf } from '../orders/sales'
import { DAYS, serviceOf, sumOf, tradeOf, type Thing } from '../shop/figures'
import { mountsOf } from '../shop/showrooms'
import { EDITIONS } from '../shopping/catalogue'
import { accountsOf, itemsOf, sellersFor, staff } from './members'
import { answerInShop, answerOwner, shops } from '../shop/places'
import { world } from '../world'
import { ago } from '../clock'

// --- its figures ---
const figuresOf = (user: Account) => ({
  ...itemsOf(user.userId, shops.mine[user.userId]?.storeId, sellersFor(user)),
  universeNumber: mountsOf(user).length,
})
answer(getUserStoreData, (_, { user }) => {
  const { serviceNumber: productsNumber, workNumber, universeNumber } = figuresOf(user)
  const [all, yesterday] = [tradeOf(user, DAYS[5]), tradeOf(user, DAYS[2])]
  return {
    browseNumber: all.visitor,
    orderNumber: all.salesVolume,
    volumeBusiness: all.salesAmount,
    productsNumber,
    workNumber,
    universeNumber,
    yesterdayBrowseNumber: yesterday.visitor,
    yesterdayOrderNumber: yesterday.salesVolume,
    yesterdayVolumeBusiness: yesterday.salesAmount,
    yesterdayProductsNumber: 0,
    yesterdayWorkNumber: 0,
    yesterdayUniverseNumber: 0,
  }
})
answer(storeReportData, (_, { user }) => figuresOf(user))
answerInShop(storeData, ({ shop }, _, user) => {
  const { salesAmount, buyerNumber } = salesOf(sellersFor(user))
  const { mark, completion } = serviceOf(user)
  const spent = spentOn(ordersOf(sellersFor(user)))
  return {
    storeVersionName: EDITIONS[shop.storeVersion - 1]!,
    endTime: shop.endTime,
    upper: shop.storeVersion !== 4,
    mark,
    rateCompletion: completion,
    employerNumber: buyerNumber,
    totalSalesVolume: salesAmount,
    totalEarnings: sumYuan([salesAmount, -spent.totalCommission, -spent.totalDisburse]),
    ...spent,
  }
})
const MEASURES = {
  Browse: 'viewNumber',
  Collect: 'collectNumber',
  GiveLike: 'praiseNumber',
  Share: 'shareNumber',
} as const
answer(storeModuleData, (_, { user }) => {
  const { serviceNumber, workNumber, universeNumber } = figuresOf(user)
  const seen = (prefix: string, thing: Thing) =>
    Object.entries(MEASURES).flatMap(([name, counter]) =>
      [DAYS[5], DAYS[2]].map((days, place) => [
        `${prefix}${place ? '' : 'Total'}${name}`,
        sumOf(user, thing, counter, days),
      ]),
    )
  return {
    worksTotalNumber: workNumber,
    storeTotalNumber: serviceNumber,
    universeTotalNumber: universeNumber,
    storeTotalIncome: tradeOf(user, DAYS[5]).salesAmount,
    storeIncome: tradeOf(user, DAYS[2]).salesAmount,
    ...Object.fromEntries([...seen('works', 'works'), ...seen('store', 'products'), ...seen('universe', 'showrooms')]),
  } as StoreModuleFigures
})

// --- its settings: a change replaces all of them ---
interface Settings {
  disputeType: 0 | 1
  categories: Id[]
}
const settings = world<{ of: Record<string, Settings> }>(() => ({ of: {} }))
answerInShop(queryStoreInfo, ({ shop }) => ({
  name: shop.name,
  img: shop.img,
  disputeType: 0,
  categories: [11],
  ...settings.of[shop.storeId],
  storeVersion: shop.storeVersion,
  storeVersionName: EDITIONS[shop.storeVersion - 1]!,
  endTime: shop.endTime,
  teamAccountNum: staff.cards[shop.storeId] ?? 0,
}))
answerOwner(modifyStoreInfo, ({ shop }, { name, headImg, disputeType, categoryIds }) => {
  if (!name) return new Refusal(4017, '小店名称不能为空')
  Object.assign(shop, { name, img: headImg })
  settings.of[shop.storeId] = { disputeType, categories: categoryIds }
})

// --- who works there; the platform knows the letters ---
const LETTERS = 'CLWZSZWZFCWJSHYZQXHLSZKC'
answerInShop(storeAddressBook, shop => {
  const people = accountsOf(shop).map(({ nickName: userName, ...account }) => ({ ...account, userName }))
  const book = groupBy(people, ({ userId }) => LETTERS[Number(userId) - 1301] ?? '#')
  return Object.fromEntries(sortBy(Object.entries(book), [([letter]) => (letter === '#' ? 'Z#' : letter)]))
})

// --- the workbench ---
done(initCatalogue)

const SUBJECTS =
  '任务提醒 审批通知 绩效公告 店铺公告 部门动态 文件更新 考勤提醒 会议通知 培训安排 客户反馈 订单播报 活动筹备 合同到期 资金提醒 安全提示 系统维护'.split(
    ' ',
  )
const at = (hoursAgo: number) => ago(hoursAgo, 'hour')
const group = (title: string, index: number): NoticeGroup => ({
  id: 601 + index,
  labelId: 601 + index,
  img: '',
  title,
  content: JSON.stringify({ string: index ? `${title}有新的内容，请及时查看` : '任务“整理客户资料”今天到期' }),
  notReadNum: [2, 150, 0][index % 3]!,
  createTime: at(index * 20 + 3),
  updateTime: index % 4 ? at(index * 20 + 1) : undefined,
})
/** `read`: "user/group" */
const notices = world(() => ({ groups: SUBJECTS.map(group), read: new Set<string>() }))
/** Those of the one shop that has worked for a while. */
const groupsOf = ({ userId }: Account) => (shops.mine[userId]?.storeId === 301 ? notices.groups : [])
answer(getWorkbenchMsgGroup, (query, { user }) =>
  pageOf(groupsOf(user), query).data.map(group =>
    notices.read.has(`${user.userId}/${group.labelId}`) ? { ...group, notReadNum: 0 } : group,
  ),
)
answer(getWorkbenchInformMsg, ({ page, labelId }, { user }) => {
  const found = groupsOf(user).find(group => sameId(group.labelId, labelId))
  if (!found || page > 1) return { records: [] }
  notices.read.add(`${user.userId}/${labelId}`)
  const records: WorkbenchNotice[] = [
    {
      title: found.title,
      content: found.content,
      createTime: found.updateTime ?? found.createTime,
      openPageUrl: found.id === 601 ? '/pages_potential_stores/taskManager/taskManager?index=2' : undefined,
    },
    { title: found.title, content: JSON.stringify({ string: '欢迎使用工作台' }), createTime: at(900) },
  ]
  return { records }
})
