import { assumedPaths, shop } from '@/api/services'
import type { NewComment, ReactionTarget } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** An entry in the list of departments and members. `type` says which of the two it is. */
export type StoreTeamNode = StoreDepartment | StoreMember
export const TeamNodeType = { department: 1, member: 2 } as const
export interface StoreDepartment {
  type: typeof TeamNodeType.department
  id: Id
  groupId: Id
  /** The id of the department that contains this one. */
  groupPId: Id
  groupNameOrUserName: string
  groupTeamNum?: number
  haveSonGroup?: 0 | 1
}
export interface StoreMember {
  type: typeof TeamNodeType.member
  /** The id of the membership in the shop, not of the user. */
  id: Id
  userId: Id
  /** The id of the member's department. For a leader, it is the department that he leads. */
  groupId: Id
  groupNameOrUserName: string
  headImg?: string
  mobile?: string
  /** 0 or missing when the member has no position. */
  positionId?: Id
  positionName?: string
  isGroupLeader?: 0 | 1
}
/** The leader of a department, and the people and departments that belong to it. */
export interface StoreTeamListing {
  tsmStoreGroupVO?: StoreMember | null
  tsmStoreGroupVOList: StoreTeamNode[]
}
export interface StoreTeamQuery extends PageQuery {
  /** The id of the department; 0 for the shop itself. */
  groupId: Id
  groupNameOrUserName: string
  /** 1 when the list is used to choose a leader, or people for a task. */
  leaderListType?: 1
}
export interface StoreTeamCandidate {
  id: Id
  userId: Id
  userName?: string
  groupNameOrUserName?: string
  headImg?: string
  positionName?: string
}
export interface DepartmentOption {
  id: Id
  groupName: string
  haveSonGroup: 0 | 1
}
export interface DepartmentForm {
  /** The id of the department. Only set to rename a department. */
  id?: Id
  groupName: string
  /** The id of the department that contains this one; 0 for the shop itself. */
  pid: Id
  /** The user id of the department's leader; 0 for none, empty for a new department. */
  groupLeader: Id
}
export interface StorePosition {
  id: Id
  positionName: string
}
export interface AddressBookMember {
  userId: Id
  userName: string
  headImg: string
  positionName?: string
  mobile?: string
}

/** The states of a task. A task that is `done` waits until its points are approved. */
export const WorkTaskStatus = { waiting: 0, running: 1, done: 2, approved: 5 } as const
export type WorkTaskStatus = (typeof WorkTaskStatus)[keyof typeof WorkTaskStatus]
/**
 * The tasks to return: 0 all tasks, 1 tasks that the user is responsible for, 2 tasks that he takes part in, 3 tasks that he has created.
 */
export type WorkTaskScope = 0 | 1 | 2 | 3
/** The filters for a list of tasks. An empty status returns all tasks. */
export interface TaskListQuery extends PageQuery {
  taskStatus: '' | WorkTaskStatus
  taskType: WorkTaskScope
}
/** How urgent a task is: 1 important and urgent, 2 important, 3 urgent, 4 neither. */
export type WorkTaskQuadrant = 1 | 2 | 3 | 4
interface WorkTaskPlan {
  taskTitle: string
  /** The day when the task is planned to begin, as yyyy-mm-dd. */
  planBeginDate: string
  planEndDate: string
  /** The id of the user who is responsible for the task. */
  userId: Id
  quadrant: WorkTaskQuadrant
  /** The points that the task is worth. */
  performance: number | string
  startingValue: number | string
  targetValue: number | string
  targetUnit: string
  remark: string
  /** The id of the task that contains this one; empty or 0 for none. */
  pid?: Id
}
export interface TaskParticipant {
  id: Id
  userId: Id
  nickName: string
  realName: string
  headImg?: string
  planBeginDate?: string
  planEndDate?: string
}
export interface WorkTask extends WorkTaskPlan {
  id: Id
  performance: number
  startingValue: number
  targetValue: number
  status: WorkTaskStatus
  statusName: string
  quadrantName: string
  realBeginDate?: string
  realEndDate?: string
  /** The points that one person has received for the task. This field is only set in the list of this person's tasks. */
  directPerformance?: number
  /** The day on which the person has received the points. */
  pdate?: string
  /** The share of the subtask in the points of all subtasks of the same task, in per cent. */
  weight?: number
  schedule: number
  targetResult?: number
  realName: string
  nickName?: string
  headImg?: string
  createUserId: Id
  createUserName: string
  createTime: string
  /** 0 when the task has no subtasks. */
  haveSon: number
  /** The number of subtasks, in lists of tasks. */
  childTaskNum?: number
  /** How many subtasks this task has, if it is a subtask itself. For other tasks, `childTaskNum` contains this number. */
  sonTaskNumber?: number
  userParticipationVOS?: TaskParticipant[]
}
/** The points that a task is worth. The backend misspells the name of the field `perfermance`. */
export interface TaskPoints {
  id: number
  perfermance: number
}
export interface WorkTaskForm extends WorkTaskPlan {
  joinUserIdList: Id[]
  /**
   * Only for a subtask: the points of all subtasks of the same task. An edited subtask comes first in this list. A new subtask isn't in the
   * list.
   */
  brotherTaskWeightList?: TaskPoints[]
}
export interface TaskApprovalRequest {
  taskId: Id
  userPerformanceList: { userId: Id; performancePoints: number }[]
  /** 1 when the points were approved before and are now changed, otherwise 0. */
  isUpdate: 0 | 1
}

interface TaskFile {
  file: string
  name: string
}
interface TaskLogEntry {
  headImg?: string
  nickName: string
  createTime: string
}
/** The form for a comment on a task. `fileList` contains the files and the pictures together. */
export interface TaskCommentForm extends NewComment {
  fileList: TaskFile[]
  fileArray: TaskFile[]
  imageList: { file: string }[]
}
export interface TaskComment extends TaskLogEntry {
  content: string
  image?: { file: string }[]
  file?: TaskFile[]
}
export interface TaskOperationEntry extends TaskLogEntry {
  remark: string
}

export interface StaffPerformanceQuery extends PageQuery {
  /** The id of the department; 0 for the whole company. */
  groupId: Id
  keyword: string
  year: number | string
  month: number | string
  /** The period of the ranking: 0 a year, 1 a month. */
  type: 0 | 1
  /** The order of the ranking: 0 by the number of tasks, 1 by the points. */
  orderField: 0 | 1
  orderType: 0 | 1
  topNum: 0
}
export interface StaffPerformanceRow {
  userId: Id
  headImg?: string
  nickName: string
  mobile?: string
  groupName?: string
  /** The points that were planned for the tasks. */
  performance: number
  totalPerformance: number
  taskNum: number
  /** The ids of the person's tasks, joined to one text. `getWorkbenchTaskByIds` loads these tasks. */
  taskIds: string
}

/** A group of notices. `content` is JSON text. Its field `string` contains the text that the list shows. */
export interface NoticeGroup {
  id: Id
  labelId: Id
  img: string
  title: string
  content: string
  notReadNum: number
  createTime: string
  updateTime?: string
}
export interface WorkbenchNotice {
  title: string
  content: string
  createTime: string
  openPageUrl?: string
}

export interface DiskEntry {
  diskId: Id
  filename: string
  /** The kind of the entry: 0 is a folder. 11, 12, 13 and 16 are pictures. */
  filetype: number
  url?: string
  fileIcon?: string
  fileSizeStr?: string
  createTime: string
  haveDeletePermission: boolean
}
/** The access of a department to a folder. `groupId` 0 is the whole company. `permission` 0 allows reading, 1 also writing. */
export interface DiskPermission {
  groupId: Id
  permission: 0 | 1
  groupName?: string
}
export interface DiskEntryForm {
  filename: string
  /** The id of the folder that contains this one; 0 when no folder contains it. */
  parentId: Id
  /** The id of the folder or file. Only set to change an existing one. */
  id?: Id
  userPermissionList?: DiskPermission[]
}

/** Returns the members and subdepartments of a department, for a page that edits them. */
export const listStoreGroup = assumedPaths.shop.post<StoreTeamQuery, PageResult<StoreTeamListing>>(
  'smstore/tsm-store-group/listStoreGroup',
  { shows: 'departments' },
)
/** Returns the members and subdepartments of a department, for viewing them or for choosing members. */
export const listTeamMemberStoreGroup = assumedPaths.shop.post<StoreTeamQuery, PageResult<StoreTeamListing>>(
  'smstore/tsm-store-group/listTeamMemberStoreGroup',
  { shows: 'departments' },
)
/** Returns the departments within the department `pid`. */
export const getGroupList = assumedPaths.shop.post<PageQuery & { pid: Id }, PageResult<DepartmentOption>>(
  'smstore/tsm-store-group/getGroupList',
  { shows: 'departments' },
)
export const saveOrUpdateGroup = shop.post<DepartmentForm>('smstore/tsm-store-group/saveOrUpdateGroup', {
  changes: 'departments',
})
/** Makes a member the leader of a department. `cancelSetLeader` 1 removes the leader. */
export const setGroupLeader = shop.form<{ groupId: Id; userId: Id; cancelSetLeader: 0 | 1 }>(
  'smstore/tsm-store-group/setGroupLeader',
  { changes: 'departments' },
)
/** Deletes a department, not only its leader. */
export const deleteLeader = assumedPaths.shop.post<{ id: Id }>('smstore/tsm-store-group/deleteLeader', {
  changes: 'departments',
})
/** Returns whether the user leads a department: code 200 means yes. */
export const isGroupLeader = assumedPaths.shop.post('smstore/tsm-store-group/isGroupLeader', { shows: 'departments' })
/** Returns the members who can still be added to a department. */
export const listGroupTeam = assumedPaths.shop.post<PageQuery & { groupId: Id }, PageResult<StoreTeamCandidate>>(
  'smstore/tsm-store-group-team/listGroupTeam',
  { shows: 'departments' },
)
/** Adds members to a department. When the body contains the `id` of a membership, this membership is changed instead. */
export const addOrUpdateGroupTeam = assumedPaths.shop.post<
  { groupId: Id; userId: Id } & ({ userIds: Id[] } | { id: Id; positionId: Id })
>('smstore/tsm-store-group-team/addOrUpdateGroupTeam', { changes: 'departments' })
export const batchAddOrUpdateGroupTeam = assumedPaths.shop.post<{ groupId: Id; userIds: Id[] }>(
  'smstore/tsm-store-group-team/batchAddOrUpdateGroupTeam',
  { changes: 'departments' },
)
export const removeGroupTeam = shop.form<{ id: Id }>('smstore/tsm-store-group-team/removeGroupTeam', {
  changes: 'departments',
})

export const getStorePositionList = assumedPaths.shop.post<PageQuery, PageResult<StorePosition>>(
  'smstore/tsm-store-position/getStorePositionList',
  { shows: 'departments' },
)
export const saveOrUpdatePosition = shop.post<{ positionName: string; id?: Id }>(
  'smstore/tsm-store-position/saveOrUpdatePosition',
  { changes: 'departments' },
)
export const removePosition = shop.postQuery<{ id: Id }>('smstore/tsm-store-position/removePosition', {
  changes: 'departments',
})
/** Returns the members of the shop, grouped by the first letter of their names. */
export const storeAddressBook = shop.form<void, Record<string, AddressBookMember[]>>(
  'smstore/tsm-store/storeAddressBook',
  { shows: ['members', 'departments'] },
)

export const pageWorkbenchTaskList = shop.post<TaskListQuery, PageResult<WorkTask>>(
  'smworkbench/tsm-workbench-task/pageWorkbenchTaskList',
  { shows: 'tasks' },
)
export const userTaskListByDate = shop.form<{ taskType: WorkTaskScope; date: string }, WorkTask[]>(
  'smworkbench/tsm-workbench-task/getUserTaskListByDate',
  { shows: 'tasks' },
)
/** Returns the days with tasks in the month of `date`. */
export const calendarTaskList = assumedPaths.shop.post<{ taskType: WorkTaskScope; date: string }, { date: string }[]>(
  'smworkbench/tsm-workbench-task/calendarTaskList',
  { shows: 'tasks' },
)
export const getWorkbenchTaskByIds = assumedPaths.shop.post<
  PageQuery & { taskIds: string; userId: Id },
  PageResult<WorkTask>
>('smworkbench/tsm-workbench-task/getWorkbenchTaskByIds', { shows: 'tasks' })
/** Returns how many tasks of the user are in each state. */
export const getMyWorkbenchTaskSchedule = assumedPaths.shop.post<void, { taskType: number; taskCount: number }[]>(
  'smworkbench/tsm-workbench-task/getMyWorkbenchTaskSchedule',
  { shows: 'tasks' },
)
export const workbenchTaskInfo = shop.form<{ id: Id }, WorkTask>(
  'smworkbench/tsm-workbench-task/getWorkbenchTaskInfo',
  { shows: 'tasks' },
)
export const sonWorkbenchTaskInfo = shop.form<{ pid: Id }, WorkTask[]>(
  'smworkbench/tsm-workbench-task/getSonWorkbenchTaskInfo',
  { shows: 'tasks' },
)
// `addTask` and `editTask` answer with a code from 10000 to 10006 when the task breaks a rule. `message` says which rule.
export const addTask = assumedPaths.shop.post<WorkTaskForm>('smworkbench/tsm-workbench-task/addTask', {
  changes: 'tasks',
})
export const editTask = assumedPaths.shop.post<WorkTaskForm & { id: Id; status: WorkTaskStatus }>(
  'smworkbench/tsm-workbench-task/editTask',
  { changes: 'tasks' },
)
/**
 * Checks the points of the subtasks of one task. The edited subtask comes first in the list. When the points are wrong, `message` contains
 * the reason.
 */
export const checkWorkTaskPerfermance = assumedPaths.shop.post<TaskPoints[]>(
  'smworkbench/tsm-workbench-task/checkWorkTaskPerfermance',
)
export const deleteWorkTask = assumedPaths.shop.post<{ id: Id }>('smworkbench/tsm-workbench-task/deleteWorkTask', {
  changes: 'tasks',
})
export const updateWorkTaskStatus = shop.post<{ id: Id; status: WorkTaskStatus }>(
  'smworkbench/tsm-workbench-task/updateWorkTaskStatus',
  { changes: 'tasks' },
)
export const updateWorkTaskSchedule = shop.post<{ id: Id; remark: string; targetResult: number | string }>(
  'smworkbench/tsm-workbench-task/updateWorkTaskSchedule',
  { changes: 'tasks' },
)

export const taskApproval = shop.post<TaskApprovalRequest>('smworkbench/tsm-workbench-performance/taskApproval', {
  changes: 'tasks',
})
/** Returns the points that each person received for a task when the points were last approved. */
export const getPerformanceListByTaskId = assumedPaths.shop.post<
  { taskId: Id },
  { userId: Id; directPerformance: number }[]
>('smworkbench/tsm-workbench-performance/getPerformanceListByTaskId', { shows: 'tasks' })
export const getWorkbenchPerformanceList = assumedPaths.shop.post<
  StaffPerformanceQuery,
  PageResult<StaffPerformanceRow>
>('smworkbench/tsm-workbench-performance/getWorkbenchPerformanceList', { shows: 'tasks' })

/** Returns the comments on a task. In the body of the request, `type` is 23 for a task. */
export const pageTypeCommentsByTarget = assumedPaths.shop.post<
  PageQuery & ReactionTarget & { screen: 0 },
  PageResult<TaskComment>
>('common/pageTypeCommentsByTarget', { shows: 'tasks' })
export const workbenchOperateRecord = shop.post<
  PageQuery & { taskId: Id; bizType: 12 },
  PageResult<TaskOperationEntry>
>('smworkbench/workbench-operate-record/getWorkbenchOperateRecord', { shows: 'tasks' })

/** Returns the groups of notices about tasks. `isRead`: 0 unread, 1 read, empty for all. */
export const getWorkbenchMsgGroup = assumedPaths.shop.post<
  PageQuery & { content: string; isRead: '' | 0 | 1 },
  NoticeGroup[]
>('smworkbench/workbench-msg/getWorkbenchMsgGroup', { shows: 'shopNotices' })
export const getWorkbenchInformMsg = assumedPaths.shop.post<
  PageQuery & { labelId: Id },
  { records: WorkbenchNotice[] }
>('smworkbench/workbench-msg/getWorkbenchInformMsg', { changes: 'shopNotices' })
/** Deletes notices about tasks. The body is a list of the ids of notice groups. */
export const msgDel = assumedPaths.shop.post<Id[]>('smworkbench/workbench-msg/msgDel', { changes: 'shopNotices' })
export const getUnReadMsgCount = assumedPaths.shop.post<void, number>('smworkbench/workbench-msg/getUnReadMsgCount')

/** Creates the shop's file library. */
export const initCatalogue = assumedPaths.shop.post('yxDisk/initCatalogue')
export const filesList = assumedPaths.shop.post<
  PageQuery & { parentId: Id },
  { havePermission: boolean; pageBean: PageResult<DiskEntry> }
>('yxDisk/filesList', { shows: 'shopFiles' })
export const searchSonFilesList = shop.post<PageQuery & { filename: string; parentId: Id }, PageResult<DiskEntry>>(
  'yxDisk/searchSonFilesList',
  { shows: 'shopFiles' },
)
export const searchFile = shop.form<object, unknown>('yxDisk/searchFile')
/** Checks whether the user can add and change files in a folder: code 200 means yes. */
export const checkUserHavePermission = assumedPaths.shop.post<{ parentId: Id }>('yxDisk/checkUserHavePermission')
/** Returns which departments have access to a folder. The list is empty, or begins with `groupId` 0, when the whole company has access. */
export const selectPermissionsByDiskId = shop.form<{ diskId: Id }, DiskPermission[]>(
  'yxDisk/selectPermissionsByDiskId',
  { shows: 'shopFiles' },
)
export const addCatalogue = assumedPaths.shop.post<DiskEntryForm>('yxDisk/addCatalogue', { changes: 'shopFiles' })
/** Checks a folder before it is deleted. Code 200: the folder is empty. Code 415: it isn't; `data` is the warning to show. */
export const haveSonDiskOrFile = assumedPaths.shop.post<{ diskId: Id }, string | null>('yxDisk/haveSonDiskOrFile')
export const delFiles = assumedPaths.shop.post<{ ids: Id }>('yxDisk/delFiles', { changes: 'shopFiles' })
export const openFile = assumedPaths.shop.post<{ id: Id }, Required<Pick<DiskEntry, 'filetype' | 'url' | 'filename'>>>(
  'yxDisk/openFile',
)
