import {
  getGroupList,
  getStorePositionList,
  listGroupTeam,
  listTeamMemberStoreGroup,
  type StoreTeamListing,
  type StoreTeamNode,
  TeamNodeType,
} from '@/api/team'
import type { ApiResponse, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Page<Row> = ApiResponse<PageResult<Row> | null>

/** An entry in a `TeamPicker`: a person, a department or a position. The id of a person is his user id. */
export interface TeamEntry {
  id: Id
  name: string
  /** A text that the picker shows below the name. */
  note?: string
  headImg?: string
  icon?: string
  /** The number of people in a department. */
  count?: number
  /** The entry is a department that can't be picked. It only leads to its people. */
  closed?: boolean
  /** Whether a tap on the entry opens the level below. If this is undefined, a tap picks the entry. */
  opens?: boolean
  /** The id of the department that the person leads. */
  leads?: Id
  /** The department's access to a folder: 0 to read, 1 to write. A department that was just added to the folder may only read. */
  permission?: 0 | 1
}
export interface TeamPickerSource {
  /** The name of the top level of the picker, above all departments. Without this name, the picker has only one level. */
  top?: string
  emptyText: string
  /** When the picker opens again, it shows the level that was open when the user closed it. */
  stays?: boolean
  load: (page: number, limit: number, level: Id) => Promise<Page<TeamEntry>>
}

/**
 * Turns the people, departments or positions of a level into the rows of a paged list. The total is unknown, because the platform doesn't
 * count them.
 */
export const toPagedNodes = (answer: Page<StoreTeamListing>): Page<StoreTeamNode> => ({
  ...answer,
  data: { data: answer.data?.data?.[0]?.tsmStoreGroupVOList ?? [], total: Infinity },
})
const mapRows = <Row>(answer: Page<Row>, entry: (row: Row) => TeamEntry): Page<TeamEntry> => ({
  ...answer,
  data: answer.data && { ...answer.data, data: (answer.data.data ?? []).map(entry) },
})
export const formatNameWithCount = (name: string, count?: number) => `${name}(${count || 0})`

/**
 * Lets the user pick people, department by department. With `every`, he can open each department, otherwise only those that contain other
 * departments.
 */
const people = (every: boolean): TeamPickerSource => ({
  top: '全部',
  emptyText: '暂无部门',
  load: async (page, limit, groupId) =>
    mapRows(
      toPagedNodes(
        await listTeamMemberStoreGroup({ page, limit, groupId, groupNameOrUserName: '', leaderListType: 1 }),
      ),
      node =>
        node.type === TeamNodeType.department
          ? {
              id: node.id,
              name: node.groupNameOrUserName,
              count: node.groupTeamNum ?? 0,
              icon: 'i-lucide-network',
              closed: true,
              opens: every || !!node.haveSonGroup,
            }
          : {
              id: node.userId,
              name: node.groupNameOrUserName,
              note: node.positionName,
              headImg: node.headImg,
              leads: node.isGroupLeader ? node.groupId : undefined,
            },
    ),
})
export const leaderChoices = people(false)
export const colleagueChoices = people(true)

const departmentsFrom = (top: string, every: boolean): TeamPickerSource => ({
  top,
  emptyText: '暂无部门',
  stays: true,
  load: async (page, limit, pid) =>
    mapRows(await getGroupList({ page, limit, pid }), ({ id, groupName, haveSonGroup }) => ({
      id,
      name: groupName,
      icon: 'i-lucide-network',
      opens: every || !!haveSonGroup,
    })),
})
export const departmentChoices = departmentsFrom('全部', false)
export const allDepartmentChoices = departmentsFrom('全部', true)
export const companyDepartmentChoices = departmentsFrom('总部门', true)

export const positionChoices: TeamPickerSource = {
  emptyText: '暂无可添加职位',
  load: async (page, limit) =>
    mapRows(await getStorePositionList({ page, limit }), ({ id, positionName }) => ({
      id,
      name: positionName,
      icon: 'i-lucide-id-card-lanyard',
    })),
}
/** Offers the people who can still be added to a department. */
export const getNewMemberChoices = (groupId: Id): TeamPickerSource => ({
  emptyText: '暂无可添加成员',
  load: async (page, limit) =>
    mapRows(
      await listGroupTeam({ page, limit, groupId }),
      ({ userId, userName, groupNameOrUserName, headImg, positionName }) => ({
        id: userId,
        name: userName || groupNameOrUserName || '',
        note: positionName,
        headImg,
      }),
    ),
})
