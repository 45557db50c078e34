// the people of a shop: their accounts, and the cards that pay for them
import { pageStoreAccount } from '@/api/jobs'
import { otherData, storeAccountInfo, storeAccountManageV2 } from '@/api/shop/members'
import * as calls from '@/api/shop/shop'
import { sameId, type Id } from '@/utils/text/id'
import { partition, pick } from 'es-toolkit'
import { people, userOf, type Account } from '../accounts'
import { answer, need, Refusal, says } from '../answers'
import { tellAuthor } from '../messages/notices'
import { ordersOf } from '../orders/sales'
import { platformOrder } from '../orders/platformOrder'
import { soldFor } from '../shop/carrying'
import { onSaleOf } from '../shop/sellerListings'
import { cardOf } from '../shopping/products'
import { member, staff, type Member } from './staffBook'
import { answerInShop, answerOwner, pageInShop, placeOf, workplaceOf, type Place } from '../shop/places'
import { worksOnShow } from '../works/originals'
import { ago, now } from '../clock'

const ownerOf = (userId: Id): Member => {
  const { nickName = '', mobile = '', headImg = '', createTime = ago(400) } = userOf(userId) ?? {}
  const since = createTime.slice(0, 16)
  return { userId, nickName, mobile, headImg, since, positionName: '店主', orderNum: 0, shopkeeper: 1, status: 1 }
}

const membersOf = (storeId: Id) => (staff.members[storeId] ??= [])

export const accountsOf = (shop: Place) => {
  const accounts = [ownerOf(shop.shop.userId), ...membersOf(shop.storeId)]
  return accounts.map(account => Object.assign(account, { orderNum: ordersOf(account.userId).length }))
}

/** Whose orders and products somebody handles, an owner those of his whole shop; of these all, or the `wanted` one. */
export function sellersFor({ userId }: Account, wanted?: Id) {
  const shop = workplaceOf(userId)
  const members = shop?.shopkeeper ? membersOf(shop.storeId).map(account => account.userId) : []
  return shop ? [userId, ...members].filter(id => !wanted || sameId(id, wanted)) : []
}

pageInShop(calls.pageStoreAccountV2, (shop, query) => {
  const found = accountsOf(shop).filter(({ nickName, mobile }) => says(query.name, nickName, mobile))
  const by = ({ status, orderNum }: calls.StoreAccount) => [0, status, orderNum][query.orderType ?? 0]!
  found.sort((a, b) => (query.orderBy === 'DESC' ? by(b) - by(a) : by(a) - by(b)))
  return found
})
/** Who can carry out a product. */
pageInShop(pageStoreAccount, shop => accountsOf(shop))

// --- a new member proves his number, then takes a card ---
answerInShop(calls.checkAccount, (shop, { account }) => {
  if (accountsOf(shop).some(({ mobile }) => mobile === account))
    return new Refusal(1006, '该号码已是本店成员', '该号码已是本店成员')
  const person = people.users.find(({ mobile }) => mobile === account)
  if (placeOf(person?.userId)) return new Refusal(1007, '该用户已有小店', '该用户已有小店，不能加入')
  const found = { userId: person?.userId ?? '', userName: person?.realName || (person?.nickName ?? '') }
  return person ? found : new Refusal(1005, '', found) // nobody yet: he may be added all the same
})
answerOwner(calls.addStoreAccountV2, (shop, { userId, userName, positionId, positionName, storeGroupId }, user) => {
  const refuse = (reason: string) => new Refusal(4015, reason, reason)
  const person = userOf(userId)
  if (!person) return refuse('该用户不存在')
  if (placeOf(person.userId)) return refuse('该用户已有小店，不能加入')
  if (!staff.cards[shop.storeId]) return refuse('团队账号卡不足')
  staff.cards[shop.storeId]!--
  membersOf(shop.storeId).push({
    ...member({ userId: Number(userId), name: userName, position: '' }, 0),
    mobile: person.mobile,
    headImg: person.headImg,
    positionName: Number(positionId) < 0 ? undefined : positionName,
    endTime: ago(-365).slice(0, 10),
    since: now().slice(0, 16),
    groupId: Math.max(Number(storeGroupId), 0),
  })
  tellAuthor(user, person.userId, '加入小店', '邀请您加入了小店', '/pages_potential_stores/smallpage/smallpage')
})
export const addCards = (storeId: Id, quantity: number) => {
  staff.cards[storeId] = (staff.cards[storeId] ?? 0) + quantity
}
answerInShop(
  calls.buyStoreAccount,
  ({ storeId }, { quantity }, { userId }) =>
    platformOrder(userId, '团队账号卡', 200, quantity, { deliver: () => addCards(storeId, quantity) }).orderId,
)
const DEEDS = { 1: '冻结了您的小店账号', 2: '恢复了您的小店账号', 5: '将您移出了小店' }
answerOwner(storeAccountManageV2, (shop, { operType, userIds }, user) => {
  const [chosen, others] = partition(membersOf(shop.storeId), ({ userId }) => userIds.some(id => sameId(id, userId)))
  for (const { userId } of chosen) tellAuthor(user, userId, '小店账号', DEEDS[operType])
  if (operType === 5) staff.members[shop.storeId] = others
  else for (const account of chosen) account.status = operType === 1 ? 23 : 1
})

// --- one member ---
answerInShop(storeAccountInfo, (shop, { userId }) => {
  const account = accountsOf(shop).find(account => sameId(account.userId, userId))
  const { since, positionName: position = '', nickName: name, ...about } = need(account, '该成员不存在', 4016)
  const card = cardOf(userId)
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
/** What somebody has there, as the lists show it. */
export const itemsOf = (userId: Id, storeId: Id = '', sellers: Id | Id[] = userId) => ({
  orderNumber: ordersOf(sellers).length,
  serviceNumber: onSaleOf(userId, storeId).length,
  productNumber: soldFor(userId).length,
  workNumber: worksOnShow(userId).length,
})
answer(otherData, ({ userId }, { user }) => itemsOf(userId, workplaceOf(user.userId)?.storeId))
/** What waits for a seller, and the queue in which he finds it. */
const PENDING = [
  [1, 1],
  [2, 2],
  [3, 5],
  [4, 6],
] as const
answer(calls.getOrderCountByStatus, (body, { user }) =>
  PENDING.map(([orderType, queue]) => ({
    orderType,
    orderCount: ordersOf(sellersFor(user, body?.userId), queue).length,
  })),
)
