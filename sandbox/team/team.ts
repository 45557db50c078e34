// the people of a shop in their departments: one tree, its leaders, and positions
import * as calls from '@/api/team'
import type { PageResult } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import { need, needOne, pageOf, Refusal, says } from '../answers'
import { positions } from '../shopping/professionals'
import { accountsOf } from './members'
import { staff } from './staffBook'
import { answerInShop, answerOwner, pageInShop, type Place as Shop } from '../shop/places'
import { world } from '../world'

interface Department {
  id: number
  /** The parent; 0 the shop itself. */
  pid: number
  groupName: string
  leader?: Id
}
interface Team {
  next: number
  departments: Department[]
  /** Everybody has one, in department 0 at least. */
  memberships: { id: number; groupId: number; userId: Id }[]
  positions: calls.StorePosition[]
}

const nobody = (): Team => ({ next: 5001, departments: [], memberships: [], positions: [] })
/** The last one is on the second page of a list. */
const morePositions =
  '合伙人 法务顾问 行政主管 财务专员 出纳 人事专员 招聘专员 前台 设计师 文案策划 新媒体运营 销售经理 销售代表 客户经理 培训讲师 实习律师 档案管理员'.split(
    ' ',
  )
const lawyers = (): Team => {
  const departments: Department[] = [
    { id: 1, pid: 0, groupName: '诉讼部', leader: 1301 },
    { id: 2, pid: 0, groupName: '非诉讼部' },
    { id: 3, pid: 0, groupName: '市场部', leader: 1303 },
    { id: 11, pid: 1, groupName: '民事组', leader: 1306 },
    { id: 12, pid: 1, groupName: '劳动争议组' },
    { id: 121, pid: 12, groupName: '仲裁小组' },
  ]
  // the marketing department fills a page, its leader apart
  const marketing = Array.from({ length: 20 }, (_, index) => 1305 + index)
  const places: [groupId: number, people: number[]][] = [
    [1, [1301]],
    [2, [1302]],
    [3, [1303, ...marketing]],
    [11, [1306, 1307, 1308]],
    [12, [1309]],
    [121, [1310, 1311]],
  ]
  const memberships = places.flatMap(([groupId, people]) => people.map(userId => ({ groupId, userId })))
  return {
    ...nobody(),
    departments,
    memberships: memberships.map((membership, index) => ({ id: 4001 + index, ...membership })),
    positions: [...positions, ...morePositions].map((positionName, index) => ({ id: index + 1, positionName })),
  }
}

/** By shop. */
export const teams = world<{ of: Record<string, Team> }>(() => ({ of: { 301: lawyers() } }))
/** With the accounts that the shop has now. */
function teamOf(shop: Shop) {
  const team = (teams.of[shop.storeId] ??= nobody())
  const accounts = accountsOf(shop)
  team.memberships = team.memberships.filter(({ userId }) => accounts.some(account => sameId(account.userId, userId)))
  for (const { userId } of accounts) {
    if (team.memberships.some(membership => sameId(membership.userId, userId))) continue
    const row = staff.members[shop.storeId]?.find(member => sameId(member.userId, userId))
    team.memberships.push({ id: team.next++, userId, groupId: Number(row?.groupId ?? 0) })
    if (row) row.groupId = 0 // where he begins, not where he comes back to
  }
  // who has left a department does not lead it
  for (const department of team.departments)
    if (!team.memberships.some(one => one.groupId === department.id && sameId(one.userId, department.leader ?? '')))
      department.leader = undefined
  return team
}
const below = (departments: Department[], id: Id): number[] =>
  departments.filter(({ pid }) => sameId(pid, id)).flatMap(({ id }) => [id, ...below(departments, id)])

/** The departments of a person, with those around them. */
export function departmentsOf(shop: Shop, userId: Id) {
  const { departments, memberships } = teamOf(shop)
  const own = memberships.filter(membership => sameId(membership.userId, userId)).map(({ groupId }) => groupId)
  return departments.filter(({ id }) => [id, ...below(departments, id)].some(group => own.includes(group)))
}
export const leads = (shop: Shop, userId: Id) =>
  !!shop.shopkeeper || teamOf(shop).departments.some(({ leader }) => leader && sameId(leader, userId))
/** Whoever works in the shop, as its lists show him. */
export const colleague = (shop: Shop, userId: Id) => accountsOf(shop).find(account => sameId(account.userId, userId))

// --- one level ---
function level(shop: Shop, { page, limit, groupId, groupNameOrUserName, leaderListType }: calls.StoreTeamQuery) {
  const [{ departments, memberships, positions }, accounts] = [teamOf(shop), accountsOf(shop)]
  const members = memberships
    .filter(membership => sameId(membership.groupId, groupId))
    .map(({ id, userId }): calls.StoreMember => {
      const { nickName, headImg, mobile, positionName } = accounts.find(account => sameId(account.userId, userId))!
      const led = departments.find(({ leader }) => leader && sameId(leader, userId))
      return {
        type: 2,
        id,
        userId,
        groupId: led?.id ?? groupId,
        groupNameOrUserName: nickName,
        headImg,
        mobile,
        positionId: positions.find(position => position.positionName === positionName)?.id ?? 0,
        positionName,
        isGroupLeader: led ? 1 : 0,
      }
    })
  const department = departments.find(({ id }) => sameId(id, groupId))
  const isLeader = ({ userId }: calls.StoreMember) => !!department?.leader && sameId(userId, department.leader)
  const all: calls.StoreTeamNode[] = [
    ...departments
      .filter(({ pid }) => sameId(pid, groupId))
      .map(({ id, pid, groupName }) => {
        const groups = below(departments, id)
        const people = memberships.filter(membership => [id, ...groups].includes(membership.groupId))
        return {
          type: 1 as const,
          id,
          groupId: id,
          groupPId: pid,
          groupNameOrUserName: groupName,
          groupTeamNum: new Set(people.map(({ userId }) => String(userId))).size,
          // where people are picked, they count too
          haveSonGroup: groups.length || (leaderListType && people.length) ? (1 as const) : (0 as const),
        }
      }),
    // a leader stands above the list, except where people are picked
    ...members.filter(member => leaderListType || !isLeader(member)),
  ]
  const found = all.filter(({ groupNameOrUserName: name }) => says(groupNameOrUserName, name))
  const { data } = pageOf(found, { page, limit })
  const leader = members.find(isLeader)
  // what has no entries has no listing either, whoever leads it
  const isThere = data.length > 0 || (page === 1 && !groupNameOrUserName && leader)
  return {
    data: isThere ? [{ tsmStoreGroupVO: leader ?? null, tsmStoreGroupVOList: data }] : [],
    total: found.length,
  } satisfies PageResult<calls.StoreTeamListing>
}
answerInShop(calls.listStoreGroup, level)
answerInShop(calls.listTeamMemberStoreGroup, level)
pageInShop(calls.getGroupList, (shop, query) => {
  const { departments } = teamOf(shop)
  const found = departments.filter(({ pid }) => sameId(pid, query.pid))
  return found.map(({ id, groupName }) => ({ id, groupName, haveSonGroup: below(departments, id).length ? 1 : 0 }))
})
answerInShop(calls.isGroupLeader, (shop, _, { userId }) =>
  leads(shop, userId) ? null : new Refusal(4014, '仅店主和主管可以进行此操作'),
)

// --- its changes are the owner's ---
const departmentIn = ({ departments }: Team, id: Id) => needOne(departments, id, '该部门不存在', 4021)
answerOwner(calls.saveOrUpdateGroup, (shop, { id, groupName, pid, groupLeader }) => {
  const team = teamOf(shop)
  if (team.departments.some(other => other.groupName === groupName && sameId(other.pid, pid) && !sameId(other.id, id)))
    return new Refusal(4020, '已有同名部门')
  if (Number(pid)) departmentIn(team, pid)
  if (!id) team.departments.push({ id: team.next++, pid: Number(pid), groupName })
  else {
    const leader = Number(groupLeader) || undefined
    if (leader) join(shop, id, [leader])
    Object.assign(departmentIn(team, id), { groupName, leader })
  }
})
answerOwner(calls.deleteLeader, (shop, { id }) => {
  const team = teamOf(shop)
  const groups = [...below(team.departments, id), Number(id)]
  if (team.memberships.some(({ groupId }) => groups.includes(groupId)))
    return new Refusal(4022, '该部门还有成员，请先移除成员')
  team.departments = team.departments.filter(department => !groups.includes(department.id))
})
answerOwner(calls.setGroupLeader, (shop, { groupId, userId, cancelSetLeader }) => {
  const team = teamOf(shop)
  const department = departmentIn(team, groupId)
  if (Number(cancelSetLeader)) department.leader = undefined
  else if (team.departments.some(({ leader }) => leader && sameId(leader, userId)))
    return new Refusal(4023, '该成员已是其他部门主管')
  else {
    join(shop, groupId, [userId])
    department.leader = userId
  }
})

function join(shop: Shop, groupId: Id, userIds: Id[]) {
  const team = teamOf(shop)
  if (Number(groupId)) departmentIn(team, groupId)
  for (const userId of userIds) {
    const own = team.memberships.filter(membership => sameId(membership.userId, userId))
    const free = own.find(({ groupId }) => !groupId)
    if (own.some(membership => sameId(membership.groupId, groupId))) continue
    if (free) free.groupId = Number(groupId)
    else team.memberships.push({ id: team.next++, groupId: Number(groupId), userId })
  }
}
pageInShop(calls.listGroupTeam, (shop, query) => {
  const there = teamOf(shop).memberships.filter(({ groupId }) => sameId(groupId, query.groupId))
  return accountsOf(shop)
    .filter(account => !there.some(({ userId }) => sameId(userId, account.userId)))
    .map(({ nickName: userName, ...account }) => ({ ...account, id: account.userId, userName }))
})
answerOwner(calls.addOrUpdateGroupTeam, (shop, { groupId, userId, ...more }) => {
  if ('userIds' in more) return join(shop, groupId, more.userIds)
  const team = teamOf(shop)
  const row = staff.members[shop.storeId]?.find(member => sameId(member.userId, userId))
  const position = team.positions.find(({ id }) => sameId(id, more.positionId))
  need(row ?? !position, '店主的职位不能修改', 4024)
  join(shop, groupId, [userId])
  team.memberships = team.memberships.filter(({ id, groupId: old }) => !sameId(id, more.id) || sameId(old, groupId))
  if (row) row.positionName = position?.positionName
})
answerOwner(calls.batchAddOrUpdateGroupTeam, (shop, { groupId, userIds }) => join(shop, groupId, userIds))
answerOwner(calls.removeGroupTeam, (shop, { id }) => {
  const team = teamOf(shop)
  team.memberships = team.memberships.filter(membership => !sameId(membership.id, id))
})

// --- positions ---
pageInShop(calls.getStorePositionList, shop => teamOf(shop).positions)
answerOwner(calls.saveOrUpdatePosition, (shop, { id, positionName }) => {
  const team = teamOf(shop)
  if (team.positions.some(other => other.positionName === positionName && !sameId(other.id, id)))
    return new Refusal(4025, '该职位已存在')
  const position = team.positions.find(position => sameId(position.id, id))
  if (!position) team.positions.push({ id: team.next++, positionName })
  else {
    for (const member of staff.members[shop.storeId] ?? [])
      if (member.positionName === position.positionName) member.positionName = positionName
    position.positionName = positionName
  }
})
answerOwner(calls.removePosition, (shop, { id }) => {
  const team = teamOf(shop)
  team.positions = team.positions.filter(position => !sameId(position.id, id))
})
