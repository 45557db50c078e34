// 3D showrooms: who has made them, who shares them with the shop, and which stand in a shop
import { portraitOf } from '../accounts'
import {
  type UniverseEntry,
  delMountUniverse,
  mount,
  pageStoreUniverse,
  privilege,
  queryCustomizeding,
  universeEnable,
} from '@/api/shop/showroom'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, pageOf, Refusal, type Caller } from '../answers'
import { world } from '../world'

type Room = Pick<UniverseEntry, 'id' | 'name' | 'imgUrl' | 'privilege' | 'realName' | 'shopkeeperText'> & {
  userId: number
}

const room = (id: number, name: string, userId: number, realName: string, shopkeeperText: string): Room => ({
  id,
  name,
  userId,
  realName,
  shopkeeperText,
  imgUrl: `/files/works/universe-${id}.jpg`,
  privilege: userId === 1003 ? 0 : 1,
})
const showrooms = world({
  full: () => ({
    rooms: [
      room(3101, '律所前台与会客厅', 1003, '周慕云', '店主'),
      room(3102, '线上调解室', 1003, '周慕云', '店主'),
      room(3103, '合同样本陈列馆', 1301, '陈嘉树', '律师'),
    ],
    /** By the user whose shop it is, the newest first. */
    mounted: { 1003: [{ id: 3101, on: true }] } as Record<string, { id: Id; on: boolean }[]>,
  }),
  empty: () => ({ rooms: [], mounted: {} }),
})

export const mountsOf = ({ userId }: Account) => (showrooms.mounted[userId] ??= [])
const roomOf = (id: Id) => showrooms.rooms.find(room => sameId(room.id, id))
function entryOf({ userId, ...room }: Room, user: Account): UniverseEntry {
  const place = mountsOf(user).find(({ id }) => sameId(id, room.id))
  return {
    ...room,
    headImg: portraitOf(userId),
    universeUrl: `/files/universe/index.html?id=${room.id}&from=shop`,
    loginUser: sameId(userId, user.userId),
    mount: !!place,
    mountStatus: place?.on ? 1 : 0,
    browseNum: 1280,
    praiseNum: 96,
    shareNum: 31,
  }
}

answer(pageStoreUniverse, ({ type, name = '', ...page }, { user }) => {
  const rooms =
    Number(type) === 3
      ? mountsOf(user).map(({ id }) => roomOf(id)!)
      : showrooms.rooms.filter(room => (sameId(room.userId, user.userId) || room.privilege) && room.name.includes(name))
  return pageOf(
    rooms.map(room => entryOf(room, user)),
    page,
  )
})

const onRoom =
  (run: (id: Id, user: Account) => void, refused: (id: Id, user: Account) => unknown) =>
  ({ universeId }: { universeId: Id }, { user }: Caller) => {
    if (!roomOf(universeId) || refused(universeId, user)) return new Refusal(4001, '该小宇宙暂不可用')
    run(universeId, user)
    return null
  }
const placeOf = (id: Id, user: Account) => mountsOf(user).find(place => sameId(place.id, id))
answer(
  mount,
  onRoom((id, user) => mountsOf(user).unshift({ id, on: false }), placeOf),
)
answer(
  delMountUniverse,
  onRoom(
    (id, user) => (showrooms.mounted[user.userId] = mountsOf(user).filter(place => !sameId(place.id, id))),
    (id, user) => !placeOf(id, user),
  ),
)
answer(
  universeEnable,
  onRoom(
    (id, user) => {
      const place = placeOf(id, user)!
      place.on = !place.on
    },
    (id, user) => !placeOf(id, user),
  ),
)
answer(
  privilege,
  onRoom(
    id => {
      const room = roomOf(id)!
      room.privilege = room.privilege ? 0 : 1
    },
    (id, user) => !sameId(roomOf(id)!.userId, user.userId),
  ),
)
answer(queryCustomizeding, () => ({ status: -1, universeId: null }))
