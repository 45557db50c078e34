/**
 * What people do to things and to one another: likes, collections, follows, and what they have looked at. Every list of these
 * and every count is read from here.
 */
import { sameId, type Id } from '@/utils/text/id'
import { world } from './world'
import { ago } from './clock'

export type Act = 'like' | 'keep' | 'see' | 'share' | 'follow' | 'dislike'
/** The kinds beside those of `TargetKind`; texts have their data type. What the AI has made is a work like others. */
export const PERSON = 'person'
export const AI_WORK = '19'
export const SHOP = 'shop'
interface Mark {
  id: number
  act: Act
  userId: Id
  kind: string
  target: Id
  time: string
  /** The thing as the user's phone has described it. */
  item?: string
}

let count = 4000
const mark = (act: Act, userId: Id, kind: Id, target: Id, hoursAgo = 0, item?: string): Mark => ({
  id: count++,
  act,
  userId,
  kind: kindOf(kind),
  target,
  item,
  time: ago(hoursAgo, 'hour'),
})
/** A shared service is the service. */
const kindOf = (kind: Id) => (Number(kind) === 22 ? '21' : String(kind))

const ids = (from: number, count: number) => Array.from({ length: count }, (_, place) => from + place)
/** Those on the lists who have no account. */
export const people = [...ids(1101, 6), ...ids(1201, 18)]
/** What they have kept, and shown to others, of what shops sell. */
const liked = () =>
  [...ids(501, 12), ...ids(5101, 47)].flatMap(product =>
    people
      .filter(userId => (userId + product) % 4 === 1)
      .map((userId, place) => mark(place % 3 ? 'keep' : 'share', userId, 21, product, place * 130 + 9)),
  )
/** Whom they follow, some of them one another. */
const follows = () => {
  const known = [1002, 1003, 1004, 1005, ...people.slice(0, 6)]
  const shops = [301, 302, 303, 304, 305]
  return people.flatMap((userId, place) => [
    ...known
      .filter(target => target !== userId && (userId + target) % 3 === 1)
      .map(target => mark('follow', userId, PERSON, target, 900)),
    ...(place < 9 ? shops.map(target => mark('follow', userId, SHOP, target, 900)) : []),
  ])
}
/** The newest first. */
const marks = world<{ all: Mark[] }>(() => {
  count = 4000
  const seen = Array.from({ length: 9 }, (_, n) => [
    mark('see', 1002, 21, 501 + n, n * 9 + 1),
    mark('see', 1002, 19, 700 + n, n * 9 + 2),
    mark('see', 1002, 'WK', `text${n}`, n * 9 + 3),
  ])
  const kept: [kind: Id, target: Id][] = [
    [21, 504],
    ['MB', 'template10'],
    [19, 700],
    ['WK', 'text0'],
    [AI_WORK, 7102],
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
      ...seen.flat(),
      ...kept.map(([kind, target], place) => mark('keep', 1002, kind, target, place * 30 + 4)),
      mark('follow', 1002, PERSON, 1101, 800),
      ...follows(),
      ...liked(),
    ],
  }
})

const is = (act: Act, kind: Id, target: Id) => (one: Mark) =>
  one.act === act && sameId(one.target, target) && one.kind === kindOf(kind)
export const isMarked = (act: Act, userId: Id, kind: Id, target: Id) =>
  marks.all.some(one => sameId(one.userId, userId) && is(act, kind, target)(one))
/** Who has done it. */
export const marksOn = (act: Act, kind: Id, target: Id) => marks.all.filter(is(act, kind, target))
export const countOf = (act: Act, kind: Id, target: Id) => marksOn(act, kind, target).length
export const marksBy = (act: Act, userId: Id) => marks.all.filter(one => one.act === act && sameId(one.userId, userId))

/** Run whenever somebody does something. */
export const onMarked: ((done: Mark) => void)[] = []
/** Does it, or with `on` false takes it back; without `on` it switches. Says whether it is done now. */
export function setMark(
  act: Act,
  userId: Id,
  kind: Id,
  target: Id,
  on = !isMarked(act, userId, kind, target),
  item?: string,
) {
  const former = is(act, kind, target)
  marks.all = marks.all.filter(one => !sameId(one.userId, userId) || !former(one))
  if (on) {
    marks.all.unshift(mark(act, userId, kind, target, 0, item))
    onMarked.forEach(run => run(marks.all[0]!))
  }
  return on
}
export const forget = (gone: Mark[]) => {
  marks.all = marks.all.filter(one => !gone.includes(one))
}
