// The departments of a shop, as a tree, with their leaders and members; and the positions in the shop.
import * as calls from '@/api/team'
import type { PageResult } from '@/utils/calls/request'
import { sameId, type Id } from '@/utils/text/id'
import { requireFound, requireRow, pageOf, Refusal, matchesSearch } from '../answers'
import { jobTitles } from '../shopping/professionals'
import { staffAccountsOf } from './members'
import { staff } from './staff'
import {
  answerShopMemberRequest,
  answerShopOwnerRequest,
  answerShopMemberPageRequest,
  type Workplace as Shop,
} from '../shop/workplaces'
import { createSandboxData } from '../sandboxData'

interface Department {
  id: number
  /** The id of the department above this one; 0 is the shop itself. */
  pid: number
  groupName: string
  leader?: Id
}
interface Team {
  next: number
  departments: Department[]
  /** Everybody in the shop belongs to at least one department. Department 0 is for members without a department. */
  memberships: { id: number; groupId: number; userId: Id }[]
  positions: calls.StorePosition[]
}

const emptyTeam = (): Team => ({ next: 5001, departments: [], memberships: [], positions: [] })
/** Further sample positions, so that the list of positions is longer than one page. */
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
  // the members of the marketing department fill a whole page, in addition to its leader
  const marketing = Array.from({ length: 20 }, (_, index) => 1305 + index)
  const membersByDepartment: [groupId: number, people: number[]][] = [
    [1, [1301]],
    [2, [1302]],
    [3, [1303, ...marketing]],
    [11, [1306, 1307, 1308]],
    [12, [1309]],
    [121, [1310, 1311]],
  ]
  const memberships = membersByDepartment.flatMap(([groupId, people]) => people.map(userId => ({ groupId, userId })))
  return {
    ...emptyTeam(),
    departments,
    memberships: memberships.map((membership, index) => ({ id: 4001 + index, ...membership })),
    positions: [...jobTitles, ...morePositions].map((positionName, index) => ({ id: index + 1, positionName })),
  }
}

/** The departments and positions of each shop, by the id of the shop. */
export const teams = createSandboxData<{ of: Record<string, Team> }>(() => ({ of: { 301: lawyers() } }))
/** Returns the departments and positions of a shop. First it adds the new members of the shop, and removes those who have left. */
function teamOf(shop: Shop) {
  const team = (teams.of[shop.storeId] ??= emptyTeam())
  const accounts = staffAccountsOf(shop)
  team.memberships = team.memberships.filter(({ userId }) => accounts.some(account => sameId(account.userId, userId)))
  for (const { userId } of accounts) {
    if (team.memberships.some(membership => sameId(membership.userId, userId))) continue
    const row = staff.members[shop.storeId]?.find(member => sameId(member.userId, userId))
    team.memberships.push({ id: team.next++, userId, groupId: Number(row?.groupId ?? 0) })
    if (row) row.groupId = 0 // `groupId` is only the first department of a new member: if he is removed from it later, he must not come back to it
  }
  // a leader who has left his department doesn't lead it any more
  for (const department of team.departments)
    if (!team.memberships.some(one => one.groupId === department.id && sameId(one.userId, department.leader ?? '')))
      department.leader = undefined
  return team
}
const departmentsBelow = (departments: Department[], id: Id): number[] =>
  departments.filter(({ pid }) => sameId(pid, id)).flatMap(({ id }) => [id, ...departmentsBelow(departments, id)])

/** The departments of a user, and all departments above them. */
export function departmentsOf(shop: Shop, userId: Id) {
  const { departments, memberships } = teamOf(shop)
  const ownIds = memberships.filter(membership => sameId(membership.userId, userId)).map(({ groupId }) => groupId)
  return departments.filter(({ id }) =>
    [id, ...departmentsBelow(departments, id)].some(group => ownIds.includes(group)),
  )
}
export const isTeamLeader = (shop: Shop, userId: Id) =>
  !!shop.shopkeeper || teamOf(shop).departments.some(({ leader }) => leader && sameId(leader, userId))
/** Finds somebody who works in the shop, or its owner. */
export const findColleague = (shop: Shop, userId: Id) =>
  staffAccountsOf(shop).find(account => sameId(account.userId, userId))

// --- one level of the tree of departments ---
function level(shop: Shop, { page, limit, groupId, groupNameOrUserName, leaderListType }: calls.StoreTeamQuery) {
  const [{ departments, memberships, positions }, accounts] = [teamOf(shop), staffAccountsOf(shop)]
  const members = memberships
    .filter(membership => sameId(membership.groupId, groupId))
    .map(({ id, userId }): calls.StoreMember => {
      const { nickName, headImg, mobile, positionName } = accounts.find(account => sameId(account.userId, userId))!
      const ledDepartment = departments.find(({ leader }) => leader && sameId(leader, userId))
      return {
        type: 2,
        id,
        userId,
        groupId: ledDepartment?.id ?? groupId,
        groupNameOrUserName: nickName,
        headImg,
        mobile,
        positionId: positions.find(position => position.positionName === positionName)?.id ?? 0,
        positionName,
        isGroupLeader: ledDepartment ? 1 : 0,
      }
    })
  const department = departments.find(({ id }) => sameId(id, groupId))
  const isLeader = ({ userId }: calls.StoreMember) => !!department?.leader && sameId(userId, department.leader)
  const all: calls.StoreTeamNode[] = [
    ...departments
      .filter(({ pid }) => sameId(pid, groupId))
      .map(({ id, pid, groupName }) => {
        const groups = departmentsBelow(departments, id)
        const people = memberships.filter(membership => [id, ...groups].includes(membership.groupId))
        return {
          type: 1 as const,
          id,
          groupId: id,
          groupPId: pid,
          groupNameOrUserName: groupName,
          groupTeamNum: new Set(people.map(({ userId }) => String(userId))).size,
          // on pages where the user chooses people, he can also open a department that has no subdepartments, to see its members
          haveSonGroup: groups.length || (leaderListType && people.length) ? (1 as const) : (0 as const),
        }
      }),
    // the leader is shown above the list, except on pages where the user chooses people
    ...members.filter(member => leaderListType || !isLeader(member)),
  ]
  const found = all.filter(({ groupNameOrUserName: name }) => matchesSearch(groupNameOrUserName, name))
  const { data } = pageOf(found, { page, limit })
  const leader = members.find(isLeader)
  // if the leader is the only member of the department, the list is empty, but the leader must still be shown above it
  const isListed = data.length > 0 || (page === 1 && !groupNameOrUserName && leader)
  return {
    data: isListed ? [{ tsmStoreGroupVO: leader ?? null, tsmStoreGroupVOList: data }] : [],
    total: found.length,
  } satisfies PageResult<calls.StoreTeamListing>
}
answerShopMemberRequest(calls.listStoreGroup, level)
answerShopMemberRequest(calls.listTeamMemberStoreGroup, level)
answerShopMemberPageRequest(calls.getGroupList, (shop, query) => {
  const { departments } = teamOf(shop)
  const found = departments.filter(({ pid }) => sameId(pid, query.pid))
  return found.map(({ id, groupName }) => ({
    id,
    groupName,
    haveSonGroup: departmentsBelow(departments, id).length ? 1 : 0,
  }))
})
answerShopMemberRequest(calls.isGroupLeader, (shop, _, { userId }) =>
  isTeamLeader(shop, userId) ? null : new Refusal(4014, '仅店主和主管可以进行此操作'),
)

// --- changes of departments, which only the shop's owner can make ---
const departmentIn = ({ departments }: Team, id: Id) => requireRow(departments, id, '该部门不存在', 4021)
answerShopOwnerRequest(calls.saveOrUpdateGroup, (shop, { id, groupName, pid, groupLeader }) => {
  const team = teamOf(shop)
  if (team.departments.some(other => other.groupName === groupName && sameId(other.pid, pid) && !sameId(other.id, id)))
    return new Refusal(4020, '已有同名部门')
  if (Number(pid)) departmentIn(team, pid)
  if (!id) team.departments.push({ id: team.next++, pid: Number(pid), groupName })
  else {
    const leader = Number(groupLeader) || undefined
    if (leader) addMembers(shop, id, [leader])
    Object.assign(departmentIn(team, id), { groupName, leader })
  }
})
answerShopOwnerRequest(calls.deleteLeader, (shop, { id }) => {
  const team = teamOf(shop)
  const groups = [...departmentsBelow(team.departments, id), Number(id)]
  if (team.memberships.some(({ groupId }) => groups.includes(groupId)))
    return new Refusal(4022, '该部门还有成员，请先移除成员')
  team.departments = team.departments.filter(department => !groups.includes(department.id))
})
answerShopOwnerRequest(calls.setGroupLeader, (shop, { groupId, userId, cancelSetLeader }) => {
  const team = teamOf(shop)
  const department = departmentIn(team, groupId)
  if (Number(cancelSetLeader)) department.leader = undefined
  else if (team.departments.some(({ leader }) => leader && sameId(leader, userId)))
    return new Refusal(4023, '该成员已是其他部门主管')
  else {
    addMembers(shop, groupId, [userId])
    department.leader = userId
  }
})

function addMembers(shop: Shop, groupId: Id, userIds: Id[]) {
  const team = teamOf(shop)
  if (Number(groupId)) departmentIn(team, groupId)
  for (const userId of userIds) {
    const ownMemberships = team.memberships.filter(membership => sameId(membership.userId, userId))
    const unassigned = ownMemberships.find(({ groupId }) => !groupId)
    if (ownMemberships.some(membership => sameId(membership.groupId, groupId))) continue
    if (unassigned) unassigned.groupId = Number(groupId)
    else team.memberships.push({ id: team.next++, groupId: Number(groupId), userId })
  }
}
answerShopMemberPageRequest(calls.listGroupTeam, (shop, query) => {
  const departmentMembers = teamOf(shop).memberships.filter(({ groupId }) => sameId(groupId, query.groupId))
  return staffAccountsOf(shop)
    .filter(account => !departmentMembers.some(({ userId }) => sameId(userId, account.userId)))
    .map(({ nickName: userName, ...account }) => ({ ...account, id: account.userId, userName }))
})
answerShopOwnerRequest(calls.addOrUpdateGroupTeam, (shop, { groupId, userId, ...more }) => {
  if ('userIds' in more) return addMembers(shop, groupId, more.userIds)
  const team = teamOf(shop)
  const row = staff.members[shop.storeId]?.find(member => sameId(member.userId, userId))
  const position = team.positions.find(({ id }) => sameId(id, more.positionId))
  requireFound(row ?? !position, '店主的职位不能修改', 4024)
  addMembers(shop, groupId, [userId])
  team.memberships = team.memberships.filter(({ id, groupId: old }) => !sameId(id, more.id) || sameId(old, groupId))
  if (row) row.positionName = position?.positionName
})
answerShopOwnerRequest(calls.batchAddOrUpdateGroupTeam, (shop, { groupId, userIds }) =>
  addMembers(shop, groupId, userIds),
)
answerShopOwnerRequest(calls.removeGroupTeam, (shop, { id }) => {
  const team = teamOf(shop)
  team.memberships = team.memberships.filter(membership => !sameId(membership.id, id))
})

// --- positions ---
answerShopMemberPageRequest(calls.getStorePositionList, shop => teamOf(shop).positions)
answerShopOwnerRequest(calls.saveOrUpdatePosition, (shop, { id, positionName }) => {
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
answerShopOwnerRequest(calls.removePosition, (shop, { id }) => {
  const team = teamOf(shop)
  team.positions = team.positions.filter(position => !sameId(position.id, id))
})
