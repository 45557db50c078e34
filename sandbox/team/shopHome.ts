// what a shop's people see first: its figures, its settings, their tasks and notices, and who works there
import dayjs from 'dayjs'
import {
  getWorkbenchInformMsg,
  getWorkbenchMsgGroup,
  initCatalogue,
  storeAddressBook,
  type NoticeGroup,
  type WorkbenchNotice,
} from '@/api/team'
import {
  getUserStoreData,
  storeData,
  storeModuleData,
  storeReportData,
  type StoreModuleFigures,
} from '@/api/shopReport'
import { modifyStoreInfo, queryStoreInfo } from '@/api/shop'
import { sameId, type Id } from '@/utils/text/id'
import { answer, done, Refusal } from '../answers'
import { catalogue } from '../shopping/catalogue'
import { accountsOf, inShop, staff } from './members'
import { trade } from '../orders/orders'
import { shops } from '../runtime'
import { world } from '../world'

// --- its figures ---
const figuresOf = (userId: Id) => {
  const shop = shops.mine[userId]
  const orders = trade.orders.filter(({ sellerId }) => sameId(sellerId, userId))
  return {
    orderNumber: orders.length,
    sales: orders.reduce((sum, { payPrice }) => sum + Math.round(payPrice * 100), 0) / 100,
    serviceNumber: catalogue.services.filter(({ storeId }) => sameId(storeId, shop?.storeId)).length,
    workNumber: catalogue.works.filter(work => sameId(work.userId, userId)).length,
    visitors: shop ? 1286 : 0,
  }
}
answer(getUserStoreData, (_, { user }) => {
  const { orderNumber, sales, serviceNumber, workNumber, visitors } = figuresOf(user.userId)
  return {
    browseNumber: visitors,
    orderNumber,
    volumeBusiness: sales,
    productsNumber: serviceNumber,
    workNumber,
    universeNumber: 0,
    yesterdayBrowseNumber: Math.round(visitors / 30),
    yesterdayOrderNumber: Math.min(orderNumber, 1),
    yesterdayVolumeBusiness: orderNumber && 299,
    yesterdayProductsNumber: 0,
    yesterdayWorkNumber: 0,
    yesterdayUniverseNumber: 0,
  }
})
answer(storeReportData, (_, { user }) => {
  const { orderNumber, serviceNumber, workNumber } = figuresOf(user.userId)
  return { orderNumber, serviceNumber, workNumber, productNumber: 0, universeNumber: 0 }
})
answer(
  storeData,
  inShop((shop, _, { userId }) => ({
    storeVersionName: '个人专业版',
    endTime: '2027-06-30',
    upper: shop.storeVersion !== 4,
    mark: 4.9,
    rateCompletion: 98,
    employerNumber: figuresOf(userId).orderNumber,
    totalSalesVolume: figuresOf(userId).sales,
    totalEarnings: figuresOf(userId).sales,
    totalCommission: 0,
    totalDisburse: 0,
  })),
)
answer(storeModuleData, (_, { user }) => {
  const { sales, serviceNumber, workNumber, visitors } = figuresOf(user.userId)
  return {
    worksTotalNumber: workNumber,
    worksTotalBrowse: visitors,
    worksBrowse: 12,
    storeTotalNumber: serviceNumber,
    storeTotalIncome: sales,
    storeTotalBrowse: visitors,
    storeBrowse: 43,
  } as StoreModuleFigures
})

// --- its settings: a change replaces all of them ---
interface Settings {
  disputeType: 0 | 1
  categories: Id[]
}
const settings = world<{ of: Record<string, Settings> }>({ full: () => ({ of: {} }), empty: () => ({ of: {} }) })
answer(
  queryStoreInfo,
  inShop(shop => ({
    name: shop.name,
    img: shop.img,
    disputeType: 0,
    categories: [11],
    ...settings.of[shop.storeId],
    storeVersion: shop.storeVersion,
    storeVersionName: ['个人体验版', '个人专业版', '企业标准版', '企业旗舰版'][shop.storeVersion - 1]!,
    endTime: '2027-06-30',
    teamAccountNum: staff.cards[shop.storeId] ?? 0,
  })),
)
answer(
  modifyStoreInfo,
  inShop((shop, { name, headImg, disputeType, categoryIds }) => {
    if (!name) return new Refusal(4017, '小店名称不能为空')
    Object.assign(shop, { name, img: headImg })
    settings.of[shop.storeId] = { disputeType, categories: categoryIds }
    return null
  }, true),
)

// --- who works there; the platform knows the letters ---
const LETTERS = 'CLWZSZWZFCWJSHYZQXHLSZKC'
answer(
  storeAddressBook,
  inShop(shop => {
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
    return Object.fromEntries(
      Object.entries(book).sort(([a], [b]) => (a === '#' ? 1 : b === '#' ? -1 : a < b ? -1 : 1)),
    )
  }),
)

// --- the workbench ---
done(initCatalogue)

const SUBJECTS =
  '任务提醒 审批通知 绩效公告 店铺公告 部门动态 文件更新 考勤提醒 会议通知 培训安排 客户反馈 订单播报 活动筹备 合同到期 资金提醒 安全提示 系统维护'.split(
    ' ',
  )
const at = (hoursAgo: number) => dayjs().subtract(hoursAgo, 'hour').format('YYYY-MM-DD HH:mm:ss')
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
answer(getWorkbenchMsgGroup, ({ page, limit }, { user }) =>
  shops.mine[user.userId]
    ? notices.groups
        .slice((page - 1) * limit, page * limit)
        .map(group => (notices.read.has(`${user.userId}/${group.labelId}`) ? { ...group, notReadNum: 0 } : group))
    : [],
)
answer(getWorkbenchInformMsg, ({ page, labelId }, { user }) => {
  const found = notices.groups.find(group => sameId(group.labelId, labelId))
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
