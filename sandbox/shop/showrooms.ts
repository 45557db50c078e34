// 3D showrooms (小宇宙): who has made them, who shares them with colleagues, and which ones a shop shows.
import { pull } from 'es-toolkit'
import { getPageMountUniverse } from '@/api/card'
import * as calls from '@/api/shop/showroom'
import { sameId, type Id } from '@/utils/text/id'
import type { Account } from '../accounts'
import { answer, answerPage, requireFound, answerPagePublicly, matchesSearch } from '../answers'
import type { StoredFile } from '../files'
import { nameAndPortraitOf } from '../shopping/catalogue'
import { createSandboxData } from '../sandboxData'
import { areColleagues } from './workplaces'
import { actionsByFigure, SHOWROOM_TARGET_KIND } from './visits'

const room = (id: Id, name: string, userId: number, shopkeeperText: string) => ({
  id,
  name,
  userId,
  shopkeeperText,
  imgUrl: `/files/works/universe-${id}.jpg`,
  privilege: (userId === 1003 ? 0 : 1) as calls.UniverseEntry['privilege'],
  praiseNum: 96,
  shareNum: 31,
})
type Room = ReturnType<typeof room>
const showrooms = createSandboxData(() => ({
  rooms: [
    room(3101, '律所前台与会客厅', 1003, '店主'),
    room(3102, '线上调解室', 1003, '店主'),
    room(3103, '合同样本陈列馆', 1301, '律师'),
  ],
  /** The showrooms that each user has added to his shop, the newest first. Visitors can enter those that are `on`. */
  mounted: { 1003: [{ id: 3101, on: true }] } as Record<string, { id: Id; on: boolean }[]>,
}))

const roomOf = (id: Id) => showrooms.rooms.find(room => sameId(room.id, id))
const addressOf = (id: Id, from: string) => `/files/universe/index.html?id=${id}&from=${from}`
function entryOf({ userId, ...room }: Room, user: Account): calls.UniverseEntry {
  const mounted = mountOf(room, user)
  const { nickName: realName, headImg } = nameAndPortraitOf(userId)
  return {
    ...room,
    realName,
    headImg,
    universeUrl: addressOf(room.id, 'shop'),
    loginUser: sameId(userId, user.userId),
    mount: !!mounted,
    mountStatus: mounted?.on ? 1 : 0,
    browseNum: actionsByFigure.viewNumber(SHOWROOM_TARGET_KIND, room.id).length,
  }
}
/**
 * Returns a function that checks whether a user can add a showroom to his shop. He can add his own, and those that colleagues share with
 * him.
 */
const mayMount = (userId: Id) => (room: Room) =>
  sameId(room.userId, userId) || (!!room.privilege && areColleagues(userId, room.userId))
const allMountsOf = (userId: Id) => (showrooms.mounted[userId] ??= [])
/** The showrooms that a user has added to his shop, without those that colleagues have stopped sharing. */
export const addedShowroomsOf = (userId: Id) => allMountsOf(userId).filter(({ id }) => mayMount(userId)(roomOf(id)!))

answerPage(calls.pageStoreUniverse, ({ type, name }, { user }) => {
  const rooms =
    Number(type) === 3
      ? addedShowroomsOf(user.userId).map(({ id }) => roomOf(id)!)
      : showrooms.rooms.filter(mayMount(user.userId)).filter(room => matchesSearch(name, room.name))
  return rooms.map(room => entryOf(room, user))
})
/** The showrooms that visitors of a user's business card can enter. */
export const visibleShowroomsOf = (userId: Id) =>
  addedShowroomsOf(userId).flatMap(({ id, on }) => (on ? roomOf(id)! : []))
answerPagePublicly(getPageMountUniverse, query =>
  visibleShowroomsOf(query.userId).map(({ id, name, imgUrl }) => ({
    id,
    name,
    imgUrl,
    universeType: 0,
    universeUrl: addressOf(id, 'card'),
  })),
)

/** A web page with a room that the user turns with his finger. The showroom's picture hangs on each wall. */
export function createShowroomPage({ searchParams }: URL): StoredFile {
  const { name = '3D小宇宙', imgUrl = '/files/works/universe-0.jpg' } = roomOf(searchParams.get('id')!) ?? {}
  const wall = (angle: number) =>
    `<div class="wall" style="transform:rotateY(${angle}deg) translateZ(-50vmax)"><img src="${imgUrl}"><p>${name}</p></div>`
  return {
    type: 'text/html; charset=utf-8',
    bytes: `<!DOCTYPE html><html lang="zh-CN"><meta name="viewport" content="width=device-width,minimum-scale=1"><title>${name}</title>
<style>
main{position:fixed;inset:0;overflow:hidden;perspective:50vmax;touch-action:none;background:linear-gradient(#dfe4ee 50%,#a2784f 50%);font:2.4vmax system-ui;color:#3a4256}
#room,.wall{position:absolute;inset:0;transform-style:preserve-3d}
.wall{width:100vmax;height:100vmax;left:calc(50% - 50vmax);top:calc(50% - 50vmax);background:linear-gradient(#f7f8fb 70%,#b98f66 70%);display:grid;place-content:center;text-align:center;backface-visibility:hidden}
img{width:32vmax;height:20vmax;object-fit:cover;border:1vmax solid #fff;box-shadow:0 1vmax 3vmax #0004}
small{position:absolute;bottom:24px;width:100%;text-align:center;font-size:14px;color:#fff}
</style><main><div id="room">${[0, 90, 180, 270].map(wall).join('')}</div><small>拖动画面，环顾四周</small></main>
<script>let turn=0,from;const show=()=>room.style.transform='translateZ(50vmax) rotateY('+turn+'deg)';show()
onpointerdown=e=>from=e.x;onpointerup=()=>from=undefined;onpointermove=e=>{if(from!==undefined){turn-=(e.x-from)/4;from=e.x;show()}}</script>`,
  }
}

/**
 * Declares the answer of an endpoint that changes a showroom. The request is refused if the showroom doesn't exist or `isReady` returns a
 * falsy value.
 */
const answerStep = (
  endpoint: typeof calls.mount,
  isReady: (room: Room, user: Account) => unknown,
  run: (room: Room, user: Account) => void,
) =>
  answer(endpoint, ({ universeId }, { user }) => {
    const room = roomOf(universeId)
    run(requireFound(room && !!isReady(room, user) && room, '该小宇宙暂不可用'), user)
  })
const mountOf = (room: Pick<Room, 'id'>, user: Account) =>
  addedShowroomsOf(user.userId).find(({ id }) => sameId(id, room.id))
answerStep(
  calls.mount,
  (room, user) => !mountOf(room, user) && mayMount(user.userId)(room),
  ({ id }, user) => allMountsOf(user.userId).unshift({ id, on: false }),
)
answerStep(calls.delMountUniverse, mountOf, (room, user) => pull(allMountsOf(user.userId), [mountOf(room, user)!]))
answerStep(calls.universeEnable, mountOf, (room, user) => {
  const mounted = mountOf(room, user)!
  mounted.on = !mounted.on
})
answerStep(
  calls.privilege,
  ({ userId }, user) => sameId(userId, user.userId),
  room => (room.privilege = room.privilege ? 0 : 1),
)
answer(calls.queryCustomizeding, () => ({ status: -1, universeId: null }))
