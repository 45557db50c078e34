// what a shop's people see first: its figures, its settings, their tasks and notices, and who works there
import { groupBy, sortBy } from 'es-toolkit'
import * as calls from '@/api/shop/report'
import { modifyStoreInfo, queryStoreInfo } from '@/api/shop/shop'
import { getWorkbenchInformMsg, getWorkbenchMsgGroup, initCatalogue, storeAddressBook } from '@/api/team'
import { sameId } from '@/utils/text/id'
import { sumYuan } from '@/utils/text/text'
import { answer, done, pageOf, Refusal } from '../answers'
import type { Account } from '../accounts'
import { spentOn } from '../funds/settlements'
import { ordersOf, salesOf } from '../orders/sales'
import { DAYS, serviceOf, sumOf, tradeOf, type Thing } from '../shop/figures'
import { noticesTo, unread, WORK } from '../messages/notices'
import { mountsOf } from '../shop/showrooms'
import { EDITIONS } from '../shopping/catalogue'
import { accountsOf, itemsOf, sellersFor } from './members'
import { staff } from './staffBook'
import { answerInShop, answerOwner, disputeTypeOf, settings, workplaceOf } from '../shop/places'

// --- its figures ---
const figuresOf = (user: Account) => ({
  ...itemsOf(user.userId, workplaceOf(user.userId)?.storeId, sellersFor(user)),
  universeNumber: mountsOf(user.userId).length,
})
answer(calls.getUserStoreData, (_, { user }) => {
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
answer(calls.storeReportData, (_, { user }) => figuresOf(user))
answerInShop(calls.storeData, ({ shop }, _, user) => {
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
answer(calls.storeModuleData, (_, { user }) => {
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
  } as calls.StoreModuleFigures
})

// --- its settings: a change replaces all of them ---
answerInShop(queryStoreInfo, ({ shop }) => ({
  name: shop.name,
  img: shop.img,
  disputeType: disputeTypeOf(shop.storeId),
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

// --- who works there, by the letter that his name begins with ---
const LETTERS = 'ABCDEFGHJKLMNOPQRSTWXYZ'
/** The first name under each letter. */
const FIRST = [...'阿八嚓咑妸发旮哈丌咔垃妈拏噢妑七呥仨他屲夕丫帀']
const letterOf = (name: string) =>
  /^\p{Script=Han}/u.test(name) ? LETTERS[FIRST.findLastIndex(first => name.localeCompare(first, 'zh') >= 0)]! : '#'
answerInShop(storeAddressBook, shop => {
  const people = accountsOf(shop).map(({ nickName: userName, ...account }) => ({ ...account, userName }))
  const book = groupBy(people, ({ userName }) => letterOf(userName))
  return Object.fromEntries(sortBy(Object.entries(book), [([letter]) => (letter === '#' ? 'Z#' : letter)]))
})

// --- the workbench ---
done(initCatalogue)

/** What the platform tells somebody about his work, by subject. */
const subjectsOf = ({ userId }: Account) =>
  groupBy(
    noticesTo(userId).filter(({ typeId }) => sameId(typeId, WORK)),
    ({ title }) => title,
  )
answer(getWorkbenchMsgGroup, (query, { user }) =>
  pageOf(Object.entries(subjectsOf(user)), query).data.map(([title, rows]) => {
    return { ...rows[0]!, id: title, labelId: title, notReadNum: unread(rows) }
  }),
)
answer(getWorkbenchInformMsg, ({ page, labelId }, { user }) => {
  const records = (page === 1 && subjectsOf(user)[labelId]) || []
  for (const row of records) row.isRead = 1
  return { records }
})
