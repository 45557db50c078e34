// Records when visitors view something that a shop shows. The figures about visitors are counted from these views, and from the likes,
// collections (收藏) and shares in `interactions.ts`.
import dayjs from 'dayjs'
import { uniqBy } from 'es-toolkit'
import { ReactionTargetKind } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import { ago, now } from '../clock'
import {
  interactionsWith,
  interactionListeners,
  peopleWithoutAccount,
  SHOP_TARGET_KIND,
  type InteractionType,
} from '../interactions'
import { catalogue, serviceOf, shopOf, workOf, type Service } from '../shopping/catalogue'
import { ratingOf } from '../shopping/comments'
import { createSandboxData } from '../sandboxData'

export const SHOWROOM_TARGET_KIND = 'showroom'
/** Records that a user has viewed, liked, saved or shared something once. */
export interface VisitorAction {
  userId: Id
  createTime: string
}
const keyOf = (kind: Id, target: Id) => `${kind}/${target}`
/**
 * Creates `count` sample views of a service, work, shop or showroom within the last `days` days, the newest first. Most of these views are
 * recent, and two views in a row come from the same visitor.
 */
const sampleViews = (kind: Id, target: number, count: number, days: number): [string, VisitorAction[]] => [
  keyOf(kind, target),
  Array.from({ length: count }, (_, n) => ({
    userId: peopleWithoutAccount[((n >> 1) * 7 + target) % peopleWithoutAccount.length]!,
    createTime: ago(Math.round(days * 1440 * (((n >> 1) * 2 + 1) / count) ** 2) + (n % 2) * 3, 'minute'),
  })),
]
const visits = createSandboxData(() => ({
  of: Object.fromEntries([
    ...catalogue.services.map(({ productId, sold, createTime }) =>
      sampleViews(ReactionTargetKind.service, productId, sold * 5 + 12, dayjs().diff(createTime, 'day')),
    ),
    ...catalogue.works.map(({ id, comments }) => sampleViews(ReactionTargetKind.work, id, comments * 3 + 9, 180)),
    ...catalogue.shops.map(({ storeId }) => sampleViews(SHOP_TARGET_KIND, storeId, 240, 300)),
    ...[3101, 3102, 3103].map(id => sampleViews(SHOWROOM_TARGET_KIND, id, 60, 200)),
  ]),
}))
/** Records a view. It isn't counted when the visitor isn't signed in, or when he is the owner. */
export function recordVisit(kind: Id, target: Id, userId: Id, owner?: Id) {
  if (userId && !sameId(userId, owner)) (visits.of[keyOf(kind, target)] ??= []).unshift({ userId, createTime: now() })
}
interactionListeners.push(({ act, kind, target, userId }) => {
  const owner = Number(kind) === ReactionTargetKind.work ? workOf(target) : shopOf(serviceOf(target)?.storeId)
  if (act === 'see') recordVisit(kind, target, userId, owner?.userId)
})

const actionsOf = (act: InteractionType) => (kind: Id, target: Id) =>
  interactionsWith(act, kind, target).map(({ userId, time }): VisitorAction => ({ userId, createTime: time }))
const views = (kind: Id, target: Id) => visits.of[keyOf(kind, target)] ?? []
/**
 * For each figure of a product, a work, a shop or a showroom: the function that returns the views, likes and so on that are counted.
 * `visitor` counts each user only once a day.
 */
export const actionsByFigure = {
  viewNumber: views,
  visitor: (kind: Id, target: Id) =>
    uniqBy(views(kind, target), ({ userId, createTime }) => `${userId} ${createTime.slice(0, 10)}`),
  praiseNumber: actionsOf('like'),
  collectNumber: actionsOf('keep'),
  shareNumber: actionsOf('share'),
}
export type VisitorFigure = keyof typeof actionsByFigure

/** The figures that every list shows for a product. */
export function productFiguresOf({ productId, sold }: Service) {
  const count = (counter: VisitorFigure) => actionsByFigure[counter](ReactionTargetKind.service, productId).length
  return {
    viewCount: count('viewNumber'),
    collectCount: count('collectNumber'),
    shareCount: count('shareNumber'),
    salesVolume: sold,
    positiveRating: ratingOf([productId]).positive,
  }
}
