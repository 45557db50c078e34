// The members of a shop and their accounts. The shop needs one account card (团队账号卡) for each member that it adds.
import { pageStoreAccount } from '@/api/jobs'
import { otherData, storeAccountInfo, storeAccountManageV2 } from '@/api/shop/members'
import * as calls from '@/api/shop/shop'
import { sameId, type Id } from '@/utils/text/id'
import { omit, partition, pick } from 'es-toolkit'
import { accountStore, userOf, type Account } from '../accounts'
import { answer, requireFound, Refusal, matchesSearch } from '../answers'
import { notifyAboutUserAction } from '../messages/notices'
import { ordersOf } from '../orders/sales'
import { createPlatformOrder } from '../orders/platformOrder'
import { productsSoldForOtherShops } from '../shop/carriedProducts'
import { servicesOnSaleOf } from '../shop/sellerListings'
import { businessCardOf } from '../shopping/products'
import { createStaffMember, staff, type Member } from './staff'
import {
  answerShopMemberRequest,
  answerShopOwnerRequest,
  answerShopMemberPageRequest,
  activeOrSuspendedWorkplaceOf,
  workplaceOf,
  type Workplace,
} from '../shop/workplaces'
import { publishedWorksOf } from '../works/originals'
import { ago, now } from '../clock'

const ownerAccount = (userId: Id): Member => {
  const { nickName = '', mobile = '', headImg = '', createTime = ago(400) } = userOf(userId) ?? {}
  const since = createTime.slice(0, 16)
  return { userId, nickName, mobile, headImg, since, positionName: '店主', orderNum: 0, shopkeeper: 1, status: 1 }
}

const membersOf = (storeId: Id) => (staff.members[storeId] ??= [])

export const staffAccountsOf = (shop: Workplace) => {
  const accounts = [ownerAccount(shop.shop.userId), ...membersOf(shop.storeId)]
  return accounts.map(account => Object.assign(account, { orderNum: ordersOf(account.userId).length }))
}

/**
 * Returns the users whose orders and products this user may see: himself and, if he owns the shop, all of its members. With `onlyUser`, the
 * others are left out. The list is empty if the user has no shop.
 */
export function sellersVisibleTo({ userId }: Account, onlyUser?: Id) {
  const shop = workplaceOf(userId)
  const members = shop?.shopkeeper ? membersOf(shop.storeId).map(account => account.userId) : []
  return shop ? [userId, ...members].filter(id => !onlyUser || sameId(id, onlyUser)) : []
}

answerShopMemberPageRequest(calls.pageStoreAccountV2, (shop, query) => {
  const found = staffAccountsOf(shop).filter(({ nickName, mobile }) => matchesSearch(query.name, nickName, mobile))
  const sortValue = ({ status, orderNum }: calls.StoreAccount) => [0, status, orderNum][query.orderType ?? 0]!
  found.sort((a, b) => (query.orderBy === 'DESC' ? sortValue(b) - sortValue(a) : sortValue(a) - sortValue(b)))
  return found.map(account => omit(account, ['groupId']))
})
/** The members who can do the work for a product. */
answerShopMemberPageRequest(pageStoreAccount, shop => staffAccountsOf(shop))

// --- adding a member: the app first checks his phone number; then the shop uses one of its account cards for him ---
answerShopMemberRequest(calls.checkAccount, (shop, { account }) => {
  if (staffAccountsOf(shop).some(({ mobile }) => mobile === account))
    return new Refusal(1006, '该号码已是本店成员', '该号码已是本店成员')
  const person = accountStore.users.find(({ mobile }) => mobile === account)
  if (activeOrSuspendedWorkplaceOf(person?.userId))
    return new Refusal(1007, '该用户已有小店', '该用户已有小店，不能加入')
  const found = { userId: person?.userId ?? '', userName: person?.realName || (person?.nickName ?? '') }
  return person ? found : new Refusal(1005, '', found) // no account has this phone number yet; the app accepts the code 1005, and the person gets an account later
})
answerShopOwnerRequest(
  calls.addStoreAccountV2,
  (shop, { userId, userName, positionId, positionName, storeGroupId }, user) => {
    const refuse = (reason: string) => new Refusal(4015, reason, reason)
    const person = userOf(userId)
    if (!person) return refuse('该用户不存在')
    if (activeOrSuspendedWorkplaceOf(person.userId)) return refuse('该用户已有小店，不能加入')
    if (!staff.cards[shop.storeId]) return refuse('团队账号卡不足')
    staff.cards[shop.storeId]!--
    membersOf(shop.storeId).push({
      ...createStaffMember({ userId: Number(userId), name: userName, position: '' }, 0),
      mobile: person.mobile,
      headImg: person.headImg,
      positionName: Number(positionId) < 0 ? undefined : positionName,
      endTime: ago(-365).slice(0, 10),
      since: now().slice(0, 16),
      groupId: Math.max(Number(storeGroupId), 0),
    })
    notifyAboutUserAction(
      user,
      person.userId,
      '加入小店',
      '邀请您加入了小店',
      '/pages_potential_stores/smallpage/smallpage',
    )
  },
)
/** Gives the shop more account cards, so that it can add as many members. */
export const addAccountCards = (storeId: Id, quantity: number) => {
  staff.cards[storeId] = (staff.cards[storeId] ?? 0) + quantity
}
answerShopMemberRequest(
  calls.buyStoreAccount,
  ({ storeId }, { quantity }, { userId }) =>
    createPlatformOrder(userId, '团队账号卡', 200, quantity, { deliver: () => addAccountCards(storeId, quantity) })
      .orderId,
)
const NOTICES = { 1: '冻结了您的小店账号', 2: '恢复了您的小店账号', 5: '将您移出了小店' }
answerShopOwnerRequest(storeAccountManageV2, (shop, { operType, userIds }, user) => {
  const [selected, others] = partition(membersOf(shop.storeId), ({ userId }) => userIds.some(id => sameId(id, userId)))
  for (const { userId } of selected) notifyAboutUserAction(user, userId, '小店账号', NOTICES[operType])
  if (operType === 5) staff.members[shop.storeId] = others
  else for (const account of selected) account.status = operType === 1 ? 23 : 1
})

// --- one member ---
answerShopMemberRequest(storeAccountInfo, (shop, { userId }) => {
  const account = staffAccountsOf(shop).find(account => sameId(account.userId, userId))
  const { since, positionName: position = '', nickName: name, ...about } = requireFound(account, '该成员不存在', 4016)
  const card = businessCardOf(userId)
  return {
    ...card,
    ...pick(about, ['userId', 'mobile', 'headImg', 'status', 'endTime']),
    name,
    position,
    workUnit: shop.shop.name,
    detailAddress: card.name ? card.detailAddress : '',
    createTime: since,
  }
})
/** How many orders, products and works a member has in the shop. */
export const itemCountsOf = (userId: Id, storeId: Id = '', sellers: Id | Id[] = userId) => ({
  orderNumber: ordersOf(sellers).length,
  serviceNumber: servicesOnSaleOf(userId, storeId).length,
  productNumber: productsSoldForOtherShops(userId).length,
  workNumber: publishedWorksOf(userId).length,
})
answer(otherData, ({ userId }, { user }) => itemCountsOf(userId, workplaceOf(user.userId)?.storeId))
/**
 * The groups of open orders that the app counts (`UnfinishedOrderGroup`), each with the tab of the shop's order list that contains these orders.
 */
const TAB_OF_COUNTER = [
  [1, 1],
  [2, 2],
  [3, 5],
  [4, 6],
] as const
answer(calls.getOrderCountByStatus, (body, { user }) =>
  TAB_OF_COUNTER.map(([orderType, tab]) => ({
    orderType,
    orderCount: ordersOf(sellersVisibleTo(user, body?.userId), tab).length,
  })),
)
