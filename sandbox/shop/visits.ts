// who looks at a shop, made up by the hour and the same at every call; only at those that have been open for long
import dayjs from 'dayjs'
import type { StatPeriod } from '@/api/shop/report'
import type { Account } from '../accounts'
import type { Days } from '../orders/sales'
import { catalogue } from '../shopping/catalogue'

export const DAYS: Record<StatPeriod, Days> = { 5: [0, 89], 1: [0, 0], 2: [1, 1], 3: [1, 7], 4: [1, 30] }

export interface Item {
  id: number
  name: string
  img: string
}
const OF_VIEWS = { viewNumber: 1, visitor: 0.6, praiseNumber: 0.1, collectNumber: 0.06, shareNumber: 0.03 }
export type Counter = keyof typeof OF_VIEWS
export const counters = Object.keys(OF_VIEWS) as Counter[]

const chance = (...parts: number[]) => {
  const value = Math.sin(parts.reduce((sum, part, place) => sum + part * (12.9898 + place * 7.31), 1)) * 43758.5453
  return value - Math.floor(value)
}
const busy = (hour: number) => Math.max(0, Math.sin(((hour - 6) / 18) * Math.PI))
export const hours = Array.from({ length: 24 }, (_, hour) => hour)
export function visits({ id }: Item, counter: Counter, day: number, hour: number) {
  if (!day && hour > dayjs().hour()) return 0
  const views = busy(hour) * (2 + (id % 5)) * (0.4 + chance(id, day, hour))
  return Math.floor(views * OF_VIEWS[counter] + chance(id, day, hour, OF_VIEWS[counter]))
}
export function during(item: Item, counter: Counter, [from, to]: Days) {
  let count = 0
  for (let day = from; day <= to; day++) for (const hour of hours) count += visits(item, counter, day, hour)
  return count
}

// --- what is looked at ---
const KNOWN_SHOPS = [301, 303, 304, 305]
export const visitedShop = (user: Account) =>
  catalogue.shops.find(({ userId, storeId }) => userId === user.userId && KNOWN_SHOPS.includes(storeId))
export const productsOf = (storeId?: number): Item[] =>
  catalogue.services
    .filter(service => service.storeId === storeId && KNOWN_SHOPS.includes(storeId))
    .map(({ productId, name, image }) => ({ id: productId, name, img: image }))
const showrooms = ['律所前台与会客厅', '线上调解室', '合同样本陈列馆'].map((name, place) => ({
  id: 3101 + place,
  name,
  img: `/files/goods/${['box-blue', 'film-teal', 'contract-sand'][place]}.png`,
}))
export const things = {
  products: (user: Account) => productsOf(visitedShop(user)?.storeId),
  home: (user: Account): Item[] => (visitedShop(user) ? [{ id: 304, name: '', img: '' }] : []),
  works: (user: Account): Item[] =>
    visitedShop(user)
      ? catalogue.works
          .filter(({ userId }) => userId === user.userId)
          .map(({ id, content, images }) => ({ id, name: content, img: images[0]! }))
      : [],
  showrooms: (user: Account) => (visitedShop(user) ? showrooms : []),
}
export type Thing = keyof typeof things

/** A counter of all items together; `seen` is how many of them were looked at. */
export function countOf(
  user: Account,
  thing: Thing,
  counter: Counter | 'seen',
  of: (item: Item, counter: Counter) => number,
) {
  const items = things[thing](user)
  return counter === 'seen'
    ? items.filter(item => of(item, 'viewNumber')).length
    : items.reduce((sum, item) => sum + of(item, counter), 0)
}
