// who looks at what a shop shows; every figure is counted over the people behind it
import dayjs from 'dayjs'
import { uniqBy } from 'es-toolkit'
import { TargetKind } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import { ago, now } from '../clock'
import { marksOn, onMarked, people, SHOP, type Act } from '../marks'
import { catalogue, serviceOf, shopOf, workOf, type Service } from '../shopping/catalogue'
import { ratingOf } from '../shopping/comments'
import { world } from '../world'

export const SHOWROOM = 'showroom'
/** What somebody has done, and when. */
export interface Deed {
  userId: Id
  createTime: string
}
const keyOf = (kind: Id, target: Id) => `${kind}/${target}`
/** So many views in so many days, the newest first and most of them lately; everybody looks twice. */
const past = (kind: Id, target: number, count: number, days: number): [string, Deed[]] => [
  keyOf(kind, target),
  Array.from({ length: count }, (_, n) => ({
    userId: people[((n >> 1) * 7 + target) % people.length]!,
    createTime: ago(Math.round(days * 1440 * (((n >> 1) * 2 + 1) / count) ** 2) + (n % 2) * 3, 'minute'),
  })),
]
const visits = world(() => ({
  of: Object.fromEntries([
    ...catalogue.services.map(({ productId, sold, createTime }) =>
      past(TargetKind.service, productId, sold * 5 + 12, dayjs().diff(createTime, 'day')),
    ),
    ...catalogue.works.map(({ id, comments }) => past(TargetKind.work, id, comments * 3 + 9, 180)),
    ...catalogue.shops.map(({ storeId }) => past(SHOP, storeId, 240, 300)),
    ...[3101, 3102, 3103].map(id => past(SHOWROOM, id, 60, 200)),
  ]),
}))
/** Nobody visits himself. */
export function visit(kind: Id, target: Id, userId: Id, owner?: Id) {
  if (userId && !sameId(userId, owner)) (visits.of[keyOf(kind, target)] ??= []).unshift({ userId, createTime: now() })
}
onMarked.push(({ act, kind, target, userId }) => {
  const owner = Number(kind) === TargetKind.work ? workOf(target) : shopOf(serviceOf(target)?.storeId)
  if (act === 'see') visit(kind, target, userId, owner?.userId)
})

const marked = (act: Act) => (kind: Id, target: Id) =>
  marksOn(act, kind, target).map(({ userId, time }): Deed => ({ userId, createTime: time }))
const views = (kind: Id, target: Id) => visits.of[keyOf(kind, target)] ?? []
/** Who is behind each figure of a thing. A visitor counts once a day. */
export const deeds = {
  viewNumber: views,
  visitor: (kind: Id, target: Id) =>
    uniqBy(views(kind, target), ({ userId, createTime }) => `${userId} ${createTime.slice(0, 10)}`),
  praiseNumber: marked('like'),
  collectNumber: marked('keep'),
  shareNumber: marked('share'),
}
export type Counter = keyof typeof deeds

/** A product's figures, wherever it is shown. */
export function figuresOf({ productId, sold }: Service) {
  const count = (counter: Counter) => deeds[counter](TargetKind.service, productId).length
  return {
    viewCount: count('viewNumber'),
    collectCount: count('collectNumber'),
    shareCount: count('shareNumber'),
    salesVolume: sold,
    positiveRating: ratingOf([productId]).positive,
  }
}
