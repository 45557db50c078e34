// what a shop's people see first: its figures, its settings, their tasks and notices, and who works there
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
import { answer, done, Refusal } from '../answers'
import type { Account } from '../accounts'
import { spentOn } from '../funds/settlements'
import { ordersOf, salesOf } from '../orders/sales'
import { carriedBy } from '../shop/carrying'
import { DAYS, serviceOf, sumOf, tradeOf, type Thing } from '../shop/figures'
import { onSaleOf } from '../shop/sellerListings'
import { mountsOf } from '../shop/showrooms'
import { catalogue, EDITIONS } from '../shopping/catalogue'
import { accountsOf, answerInShop, answerOwner, inShop, sellersFor, staff } from './members'
import { shops } from '../shop/places'
import { world } from '../world'
import { ago } from '../clock'

// --- its figures ---
/** What one has there, as the lists show it. */
const itemsOf = (user: Account) => {
  const { userId } = user
  const storeId = shops.mine[userId]?.storeId
  return {
    serviceNumber: storeId ? onSaleOf(userId, storeId).length : 0,
    productNumber: carriedBy(userId).filter(({ off }) => !off).length,
    orderNumber: ordersOf(sellersFor(user)).length,
    workNumber: catalogue.works.filter(work => sameId(work.userId, userId)).length,
    universeNumber: mountsOf(user).length,
  }
}
answer(getUserStoreData, (_, { user }) => {
  const { serviceNumber, workNumber, universeNumber } = itemsOf(user)
  const [all, yesterday] = [DAYS[5], DAYS[2]].map(days => tradeOf(user, days))
  return {
    browseNumber: all!.visitor,
    orderNumber: all!.salesVolume,
    volumeBusiness: all!.salesAmount,
    productsNumber: serviceNumber,
    workNumber,
    universeNumber,
    yesterdayBrowseNumber: yesterday!.visitor,
    yesterdayOrderNumber: yesterday!.salesVolume,
    yesterdayVolumeBusiness: yesterday!.salesAmount,
    yesterdayProductsNumber: 0,
    yesterdayWorkNumber: 0,
    yesterdayUniverseNumber: 0,
  }
})
answer(storeReportData, (_, { user }) => itemsOf(user))
answer(
  storeData,
  inShop(({ shop }, _, user) => {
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
  }),
)
const MEASURES = {
  Browse: 'viewNumber',
  Collect: 'collectNumber',
  GiveLike: 'praiseNumber',
  Share: 'shareNumber',
} as const
answer(storeModuleData, (_, { user }) => {
  const { serviceNumber, workNumber, universeNumber } = itemsOf(user)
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
  const book: Record<string, ReturnType<typeof entry>[]> = {}
  const entry = ({ userId, nickName, headImg, positionName, mobile }: ReturnType<typeof accountsOf>[number]) => ({
    userId,
    userName: nickName,
    headImg,
    positionName,
    mobile,
  })
  for (const account of accountsOf(shop))
    (book[LETTERS[Number(account.userId) - 1301] ?? '#'] ??= []).push(entry(account))
  return Object.fromEntries(Object.entries(book).sort(([a], [b]) => (a === '#' ? 1 : b === '#' ? -1 : a < b ? -1 : 1)))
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
const notices = world({
  full: () => ({ groups: SUBJECTS.map(group), read: new Set<string>() }),
  empty: () => ({ groups: [] as NoticeGroup[], read: new Set<string>() }),
})
/** Those of the one shop that has worked for a while. */
const groupsOf = ({ userId }: Account) => (shops.mine[userId]?.storeId === 301 ? notices.groups : [])
answer(getWorkbenchMsgGroup, ({ page, limit }, { user }) =>
  groupsOf(user)
    .slice((page - 1) * limit, page * limit)
    .map(group => (notices.read.has(`${user.userId}/${group.labelId}`) ? { ...group, notReadNum: 0 } : group)),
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
