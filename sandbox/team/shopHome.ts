// The workspace of a shop: its figures, its settings, its members, and the notices about their work.
import { groupBy, sortBy } from 'es-toolkit'
import * as calls from '@/api/shop/report'
import { modifyStoreInfo, queryStoreInfo } from '@/api/shop/shop'
import { getWorkbenchInformMsg, getWorkbenchMsgGroup, initCatalogue, storeAddressBook } from '@/api/team'
import { sameId } from '@/utils/text/id'
import { sumYuan } from '@/utils/text/money'
import { answer, answerSuccess, pageOf, Refusal } from '../answers'
import type { Account } from '../accounts'
import { costsOf } from '../funds/settlements'
import { ordersOf, salesOf } from '../orders/sales'
import { DAYS_OF_PERIOD, serviceQualityOf, countActions, salesReportOf, type ItemKind } from '../shop/figures'
import { noticesTo, countUnread, WORKPLACE_NOTICE_TYPE } from '../messages/notices'
import { addedShowroomsOf } from '../shop/showrooms'
import { SHOP_EDITION_NAMES } from '../shopping/catalogue'
import { staffAccountsOf, itemCountsOf, sellersVisibleTo } from './members'
import { staff } from './staff'
import {
  answerShopMemberRequest,
  answerShopOwnerRequest,
  disputeTypeOf,
  settingsOfShops,
  workplaceOf,
} from '../shop/workplaces'

// --- figures ---
const figuresOf = (user: Account) => ({
  ...itemCountsOf(user.userId, workplaceOf(user.userId)?.storeId, sellersVisibleTo(user)),
  universeNumber: addedShowroomsOf(user.userId).length,
})
answer(calls.getUserStoreData, (_, { user }) => {
  const { serviceNumber: productsNumber, workNumber, universeNumber } = figuresOf(user)
  const [all, yesterday] = [salesReportOf(user, DAYS_OF_PERIOD[5]), salesReportOf(user, DAYS_OF_PERIOD[2])]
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
answer(calls.storeReportData, (_, { user }) => figuresOf(user))
answerShopMemberRequest(calls.storeData, ({ shop }, _, user) => {
  const { salesAmount, buyerNumber } = salesOf(sellersVisibleTo(user))
  const { mark, completion } = serviceQualityOf(user)
  const spent = costsOf(ordersOf(sellersVisibleTo(user)))
  return {
    storeVersionName: SHOP_EDITION_NAMES[shop.storeVersion - 1]!,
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
answer(calls.storeModuleData, (_, { user }) => {
  const { serviceNumber, workNumber, universeNumber } = figuresOf(user)
  const figuresFor = (prefix: string, thing: ItemKind) =>
    Object.entries(MEASURES).flatMap(([name, counter]) =>
      [DAYS_OF_PERIOD[5], DAYS_OF_PERIOD[2]].map((days, index) => [
        `${prefix}${index ? '' : 'Total'}${name}`,
        countActions(user, thing, counter, days),
      ]),
    )
  return {
    worksTotalNumber: workNumber,
    storeTotalNumber: serviceNumber,
    universeTotalNumber: universeNumber,
    storeTotalIncome: salesReportOf(user, DAYS_OF_PERIOD[5]).salesAmount,
    storeIncome: salesReportOf(user, DAYS_OF_PERIOD[2]).salesAmount,
    ...Object.fromEntries([
      ...figuresFor('works', 'works'),
      ...figuresFor('store', 'products'),
      ...figuresFor('universe', 'showrooms'),
    ]),
  } as calls.StoreModuleFigures
})

// --- the settings of the shop; the app always saves all of them together ---
answerShopMemberRequest(queryStoreInfo, ({ shop }) => ({
  name: shop.name,
  img: shop.img,
  disputeType: disputeTypeOf(shop.storeId),
  categories: [11],
  ...settingsOfShops.of[shop.storeId],
  storeVersion: shop.storeVersion,
  storeVersionName: SHOP_EDITION_NAMES[shop.storeVersion - 1]!,
  endTime: shop.endTime,
  teamAccountNum: staff.cards[shop.storeId] ?? 0,
}))
answerShopOwnerRequest(modifyStoreInfo, ({ shop }, { name, headImg, disputeType, categoryIds }) => {
  if (!name) return new Refusal(4017, '小店名称不能为空')
  Object.assign(shop, { name, img: headImg })
  settingsOfShops.of[shop.storeId] = { disputeType, categories: categoryIds }
})

// --- members, grouped by the first letter of their names ---
const LETTERS = 'ABCDEFGHJKLMNOPQRSTWXYZ'
/** For each letter in `LETTERS`, the character that comes first in pinyin order. */
const FIRST_CHARACTERS = [...'阿八嚓咑妸发旮哈丌咔垃妈拏噢妑七呥仨他屲夕丫帀']
const letterOf = (name: string) =>
  /^\p{Script=Han}/u.test(name)
    ? LETTERS[FIRST_CHARACTERS.findLastIndex(first => name.localeCompare(first, 'zh') >= 0)]!
    : '#'
answerShopMemberRequest(storeAddressBook, shop => {
  const people = staffAccountsOf(shop).map(({ nickName: userName, ...account }) => ({ ...account, userName }))
  const book = groupBy(people, ({ userName }) => letterOf(userName))
  return Object.fromEntries(sortBy(Object.entries(book), [([letter]) => (letter === '#' ? 'Z#' : letter)]))
})

// --- the start page for the people who work in a shop (工作台) ---
answerSuccess(initCatalogue)

/** The notices about a user's work, grouped by their title. */
const subjectsOf = ({ userId }: Account) =>
  groupBy(
    noticesTo(userId).filter(({ typeId }) => sameId(typeId, WORKPLACE_NOTICE_TYPE)),
    ({ title }) => title,
  )
answer(getWorkbenchMsgGroup, (query, { user }) =>
  pageOf(Object.entries(subjectsOf(user)), query).data.map(([title, rows]) => {
    return { ...rows[0]!, id: title, labelId: title, notReadNum: countUnread(rows) }
  }),
)
answer(getWorkbenchInformMsg, ({ page, labelId }, { user }) => {
  const records = (page === 1 && subjectsOf(user)[labelId]) || []
  for (const row of records) row.isRead = 1
  return { records }
})
