/**
 * Records which things each user has liked, collected, shared or viewed, and which people and shops he follows. All lists and counts of
 * likes, followers and so on are made from these records.
 */
import { sameId, type Id } from '@/utils/text/id'
import { createSandboxData } from './sandboxData'
import { ago } from './clock'

/** `keep` means that the thing is in the user's collection (收藏), `see` that he has viewed it. */
export type InteractionType = 'like' | 'keep' | 'see' | 'share' | 'follow' | 'dislike'
/**
 * The kind of the target when a user follows a person. Most other kinds are in `ReactionTargetKind` in src/api/works/works.ts. For a text, the kind
 * is its `dataType`, such as "WK".
 */
export const PERSON_TARGET_KIND = 'person'
/** The kind of the target when a user likes or collects a work, whether or not it was made with AI. */
export const WORK_TARGET_KIND = '19'
export const SHOP_TARGET_KIND = 'shop'
interface Interaction {
  id: number
  act: InteractionType
  userId: Id
  kind: string
  target: Id
  time: string
  /** Only for things in a collection (收藏): the data of the thing, as the app has sent them with the request. */
  item?: string
}

let count = 4000
const createInteraction = (
  act: InteractionType,
  userId: Id,
  kind: Id,
  target: Id,
  hoursAgo = 0,
  item?: string,
): Interaction => ({
  id: count++,
  act,
  userId,
  kind: kindOf(kind),
  target,
  item,
  time: ago(hoursAgo, 'hour'),
})
/**
 * Returns the kind of a target, as it is stored. The app sends the kind 22 for a service that a shop sells for another shop. It is stored
 * as 21, the kind of all services, so that all likes of a service are counted together.
 */
const kindOf = (kind: Id) => (Number(kind) === 22 ? '21' : String(kind))

const ids = (from: number, count: number) => Array.from({ length: count }, (_, place) => from + place)
/** The ids of the sample people who appear in lists but have no account. */
export const peopleWithoutAccount = [...ids(1101, 6), ...ids(1201, 18)]
/** Sample data: people without an account have added some products to their collections (收藏) and shared others. */
const sampleProductInteractions = () =>
  [...ids(501, 12), ...ids(5101, 47)].flatMap(product =>
    peopleWithoutAccount
      .filter(userId => (userId + product) % 4 === 1)
      .map((userId, place) => createInteraction(place % 3 ? 'keep' : 'share', userId, 21, product, place * 130 + 9)),
  )
/** The people and the shops that the sample people without an account follow. */
const follows = () => {
  const candidates = [1002, 1003, 1004, 1005, ...peopleWithoutAccount.slice(0, 6)]
  const shops = [301, 302, 303, 304, 305]
  return peopleWithoutAccount.flatMap((userId, place) => [
    ...candidates
      .filter(target => target !== userId && (userId + target) % 3 === 1)
      .map(target => createInteraction('follow', userId, PERSON_TARGET_KIND, target, 900)),
    ...(place < 9 ? shops.map(target => createInteraction('follow', userId, SHOP_TARGET_KIND, target, 900)) : []),
  ])
}
/** All likes, follows, views and so on of all users. New ones are added at the beginning. */
const interactions = createSandboxData<{ all: Interaction[] }>(() => {
  count = 4000
  const viewed = Array.from({ length: 9 }, (_, n) => [
    createInteraction('see', 1002, 21, 501 + n, n * 9 + 1),
    createInteraction('see', 1002, 19, 700 + n, n * 9 + 2),
    createInteraction('see', 1002, 'WK', `text${n}`, n * 9 + 3),
  ])
  const collected: [kind: Id, target: Id][] = [
    [21, 504],
    ['MB', 'template10'],
    [19, 700],
    ['WK', 'text0'],
    [WORK_TARGET_KIND, 7102],
    [21, 503],
    [19, 705],
    ['WK', 'text3'],
    [21, 508],
    ['ece', 'ece3'],
    ['ece', 'ece5'],
    ['essay', 4100],
    ['essay', 4201],
  ]
  return {
    all: [
      ...viewed.flat(),
      ...collected.map(([kind, target], place) => createInteraction('keep', 1002, kind, target, place * 30 + 4)),
      createInteraction('follow', 1002, PERSON_TARGET_KIND, 1101, 800),
      ...follows(),
      ...sampleProductInteractions(),
    ],
  }
})

const isInteractionWith = (act: InteractionType, kind: Id, target: Id) => (one: Interaction) =>
  one.act === act && sameId(one.target, target) && one.kind === kindOf(kind)
export const hasInteracted = (act: InteractionType, userId: Id, kind: Id, target: Id) =>
  interactions.all.some(one => sameId(one.userId, userId) && isInteractionWith(act, kind, target)(one))
/** Returns who has done something with a thing, and when: for example, all likes of a work. */
export const interactionsWith = (act: InteractionType, kind: Id, target: Id) =>
  interactions.all.filter(isInteractionWith(act, kind, target))
export const countInteractions = (act: InteractionType, kind: Id, target: Id) =>
  interactionsWith(act, kind, target).length
export const interactionsOfUser = (act: InteractionType, userId: Id) =>
  interactions.all.filter(one => one.act === act && sameId(one.userId, userId))

/** These functions run whenever a user has liked, followed or viewed something, and so on. */
export const interactionListeners: ((interaction: Interaction) => void)[] = []
/**
 * Stores that a user has, for example, liked a thing. If `on` is false, his like is removed. Without `on`, an existing like is removed and
 * a missing one is added. Returns whether the user likes the thing now.
 */
export function setInteraction(
  act: InteractionType,
  userId: Id,
  kind: Id,
  target: Id,
  on = !hasInteracted(act, userId, kind, target),
  item?: string,
) {
  const isSameInteraction = isInteractionWith(act, kind, target)
  interactions.all = interactions.all.filter(one => !sameId(one.userId, userId) || !isSameInteraction(one))
  if (on) {
    interactions.all.unshift(createInteraction(act, userId, kind, target, 0, item))
    interactionListeners.forEach(run => run(interactions.all[0]!))
  }
  return on
}
export const removeInteractions = (removed: Interaction[]) => {
  interactions.all = interactions.all.filter(one => !removed.includes(one))
}
