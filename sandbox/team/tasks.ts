// The tasks of a shop's members: their progress, the points for them, and the sums of these points.
import dayjs from 'dayjs'
import type { Endpoint } from '@/api/endpoint'
import * as calls from '@/api/team'
import { sameId, type Id } from '@/utils/text/id'
import { answer, requireFound, Refusal, matchesSearch } from '../answers'
import { sendNotice } from '../messages/notices'
import { nameAndPortraitOf } from '../shopping/catalogue'
import { commentsAbout } from '../shopping/comments'
import { staffAccountsOf } from './members'
import {
  answerShopMemberRequest,
  responsibleUserOf,
  answerShopMemberPageRequest,
  workplaceOf,
  type Workplace as Shop,
} from '../shop/workplaces'
import { findColleague, departmentsOf } from './team'
import { createSandboxData } from '../sandboxData'
import { now } from '../clock'

type ComputedFields = 'statusName' | 'quadrantName' | 'realName' | 'createUserName' | 'schedule' | 'haveSon'
interface Entry extends Omit<calls.WorkTask, ComputedFields> {
  id: number
  pid: number
  storeId: Id
  targetResult: number
  /** The users who take part in the task, besides the one who is responsible. */
  joined: Id[]
  /** The approved points of each user for the task, by his id. */
  shares: Record<string, number>
  log: { userId: Id; createTime: string; remark: string }[]
}
const day = (offset: number) => dayjs().add(offset, 'day').format('YYYY-MM-DD')
const [OWNER, LEADER, MEMBER] = [1003, 1301, 1302]

const createTask = (
  id: number,
  taskTitle: string,
  [userId, createUserId, ...joined]: number[],
  status: calls.WorkTaskStatus,
  [from, to]: [from: number, to: number],
  more: Partial<Entry> = {},
  createTime = `${day(Math.min(from, 0) - 1)} 09:12:30`,
): Entry => ({
  id,
  pid: 0,
  storeId: 301,
  taskTitle,
  status,
  quadrant: (((id - 1) % 4) + 1) as calls.WorkTaskQuadrant,
  planBeginDate: day(from),
  planEndDate: day(to),
  realBeginDate: status ? day(from) : '',
  realEndDate: status > 1 ? day(to) : '',
  performance: 10,
  startingValue: 0,
  targetValue: 100,
  targetUnit: '%',
  targetResult: [0, 40, 100, 0, 0, 100][status]!,
  remark: '',
  userId: userId!,
  createUserId: createUserId!,
  createTime,
  joined,
  shares: {},
  log: [{ userId: createUserId!, createTime, remark: `发布了任务“${taskTitle}”` }],
  ...more,
})
const samples = () => ({
  next: 7101,
  entries: [
    createTask(7001, '整理客户资料', [LEADER, OWNER, MEMBER, 1305], 1, [-3, 2], {
      performance: 30,
      targetResult: 80,
      remark: '按合同类型归档，缺失的联系方式补全后再录入。',
    }),
    createTask(7002, '年度合同模板更新', [MEMBER, OWNER], 0, [0, 6]),
    createTask(7003, '准备民事案件庭审材料', [LEADER, OWNER, 1306], 2, [-9, -1], { performance: 20 }),
    createTask(7004, '门店海报设计', [MEMBER, LEADER], 1, [-1, 1], {
      targetUnit: '张',
      targetValue: 5,
      targetResult: 3,
    }),
    createTask(
      7005,
      '第三季度客户回访与满意度调查汇总，形成改进建议并在会议上说明',
      [OWNER, OWNER, LEADER],
      1,
      [-2, 9],
    ),
    createTask(7006, '法律知识分享会', [OWNER, OWNER, MEMBER, LEADER], 0, [1, 3]),
    createTask(7007, '新员工培训资料', [LEADER, OWNER, MEMBER], 5, [-20, -12], {
      performance: 16,
      shares: { [LEADER]: 10, [MEMBER]: 6 },
      pdate: day(0),
    }),
    createTask(7011, '收集近三年合同', [MEMBER, LEADER], 2, [-3, -1], { pid: 7001, performance: 8 }),
    createTask(7012, '录入系统', [1305, LEADER], 1, [-1, 2], { pid: 7001, performance: 12, targetResult: 60 }),
    ...Array.from({ length: 6 }, (_, index) =>
      createTask(7021 + index, `咨询记录归档（第${index + 1}周）`, [1305 + index, OWNER], 0, [index, index + 4]),
    ),
  ],
})
export const tasks = createSandboxData<ReturnType<typeof samples>>(samples)

const STATES: Record<number, string> = { 0: '未执行', 1: '执行中', 2: '已完成', 5: '已核定' }
const QUADRANTS = ['', '重要且紧急', '重要不紧急', '紧急不重要', '不重要不紧急']
const sonsOf = (id: Id) => tasks.entries.filter(({ pid }) => sameId(pid, id))
const tasksOf = ({ storeId }: Shop) => tasks.entries.filter(task => sameId(task.storeId, storeId))
const taskOf = (shop: Shop, id?: Id) => tasksOf(shop).find(task => sameId(task.id, id))
/** How much of a task is done, in percent. For a task with subtasks it is their average. */
function progress(task: Entry): number {
  const sons = sonsOf(task.id)
  if (sons.length) return Math.round(sons.reduce((sum, son) => sum + progress(son), 0) / sons.length)
  const share = (task.targetResult - task.startingValue) / (task.targetValue - task.startingValue || 1)
  return Math.round(Math.min(Math.max(share, 0), 1) * 100)
}
/** Returns the name and the picture of a person who works on a task. He may have left the shop since then. */
const person = (shop: Shop, userId: Id) => {
  const { headImg, nickName = '' } = findColleague(shop, userId) ?? nameAndPortraitOf(userId)
  return { headImg, nickName }
}
function taskRecord(shop: Shop, task: Entry): calls.WorkTask {
  const { joined, shares: _shares, log: _log, storeId: _storeId, ...rest } = task
  const owner = person(shop, task.userId)
  const points = sonsOf(task.pid).reduce((sum, { performance }) => sum + performance, 0)
  const sons = sonsOf(task.id).length
  return {
    ...rest,
    statusName: STATES[task.status]!,
    quadrantName: QUADRANTS[task.quadrant]!,
    realName: owner.nickName,
    ...owner,
    createUserId: responsibleUserOf(shop.storeId, task.createUserId),
    createUserName: person(shop, task.createUserId).nickName,
    schedule: progress(task),
    weight: task.pid && points ? Math.round((task.performance / points) * 100) : 100,
    haveSon: sons,
    childTaskNum: sons,
    sonTaskNumber: sons,
    userParticipationVOS: joined.map((userId, index) => {
      const { nickName, headImg } = person(shop, userId)
      return { id: task.id * 10 + index, userId, nickName, realName: nickName, headImg }
    }),
  }
}

/**
 * Returns the tasks in one of the user's lists. `scope` is the list, one of `WorkTaskScope`. In the list of all tasks, the owner of the
 * shop sees the tasks of everybody, and other members see only their own.
 */
function visibleTasks(shop: Shop, viewer: Id, scope: calls.WorkTaskScope | string) {
  const ownChecks: ((task: Entry) => boolean)[] = [
    ({ userId }) => sameId(userId, viewer),
    ({ joined }) => joined.some(id => sameId(id, viewer)),
    ({ createUserId }) => sameId(createUserId, viewer),
  ]
  const matches = ownChecks[Number(scope) - 1] ?? (task => !!shop.shopkeeper || ownChecks.some(check => check(task)))
  return tasksOf(shop).filter(matches)
}
answerShopMemberPageRequest(calls.pageWorkbenchTaskList, (shop, query, { userId }) =>
  visibleTasks(shop, userId, query.taskType)
    .filter(({ status }) => query.taskStatus === '' || sameId(status, query.taskStatus))
    .map(task => taskRecord(shop, task)),
)
/** Counts the tasks in each state. In the app, each count opens the list of these tasks. */
answer(calls.getMyWorkbenchTaskSchedule, (_, { user }) => {
  const shop = workplaceOf(user.userId)
  const ownTasks = shop ? visibleTasks(shop, user.userId, 0) : []
  return [0, 1, 2].map(taskType => ({
    taskType,
    taskCount: ownTasks.filter(({ status }) => status === taskType).length,
  }))
})
answerShopMemberRequest(calls.userTaskListByDate, (shop, { taskType, date }, { userId }) =>
  visibleTasks(shop, userId, taskType)
    .filter(({ planBeginDate, planEndDate }) => planBeginDate <= date && date <= planEndDate)
    .map(task => taskRecord(shop, task)),
)
answerShopMemberRequest(calls.calendarTaskList, (shop, { taskType, date }, { userId }) => {
  const ownTasks = visibleTasks(shop, userId, taskType)
  const first = dayjs(date).startOf('month')
  const days = Array.from({ length: first.daysInMonth() }, (_, n) => first.add(n, 'day').format('YYYY-MM-DD'))
  return days
    .filter(day => ownTasks.some(({ planBeginDate, planEndDate }) => planBeginDate <= day && day <= planEndDate))
    .map(date => ({ date }))
})
answerShopMemberPageRequest(calls.getWorkbenchTaskByIds, (shop, query) =>
  tasksOf(shop)
    .filter(({ id }) => query.taskIds.split(',').includes(String(id)))
    .map(task => ({
      ...taskRecord(shop, task),
      directPerformance: task.shares[query.userId],
      pdate: task.pdate,
    })),
)

// --- one task ---
const refuse = (reason: string) => new Refusal(4041, reason, reason)
const NOT_FOUND = refuse('该任务不存在')
/**
 * Declares the answer of an endpoint that changes a task. Only one person can use it: the user who has published the task (`createUserId`),
 * or the user who is responsible for it (`userId`). The responsible user can't change a task any more when its points are approved.
 */
const answerStep = <Body extends { id: Id } | { taskId: Id }>(
  endpoint: Endpoint<Body, null>,
  role: 'createUserId' | 'userId',
  verb: string,
  run: (task: Entry, body: Body, userId: Id, shop: Shop) => Refusal | void,
) =>
  answerShopMemberRequest(endpoint, (shop, body, { userId }) => {
    const task = requireFound(taskOf(shop, 'id' in body ? body.id : body.taskId), NOT_FOUND)
    if (!sameId(responsibleUserOf(shop.storeId, task[role]), userId))
      return refuse(`只有${role === 'userId' ? '负责人' : '发布人'}可以${verb}任务`)
    return role === 'userId' && task.status === 5 ? refuse('任务已核定') : (run(task, body, userId, shop) ?? null)
  })
answerShopMemberRequest(calls.workbenchTaskInfo, (shop, { id }) =>
  taskRecord(shop, requireFound(taskOf(shop, id), NOT_FOUND)),
)
answerShopMemberRequest(calls.sonWorkbenchTaskInfo, (shop, { pid }) =>
  (taskOf(shop, pid) ? sonsOf(pid) : []).map(task => taskRecord(shop, task)),
)
const addToLog = (task: Entry, userId: Id, remark: string) =>
  void task.log.unshift({ userId, createTime: now(), remark })

/** Returns a refusal when the points of subtasks add up to more than their parent task has. */
function pointsProblem(shop: Shop, parent: Id | undefined, points: number[]) {
  const limit = Number(parent) && taskOf(shop, parent!)?.performance
  if (!limit || points.reduce((sum, value) => sum + value, 0) <= limit) return
  return refuse('所有任务绩效点数和不能大于父级任务绩效点数')
}
answerShopMemberRequest(calls.checkWorkTaskPerfermance, (shop, tasks: calls.TaskPoints[]) => {
  const points = tasks.map(({ perfermance }) => perfermance)
  return pointsProblem(shop, taskOf(shop, tasks[0]!.id)?.pid, points) ?? null
})
const taskPage = (id: Id) => `/pages_potential_stores/taskDetails/taskDetails?id=${id}`
function save(shop: Shop, me: Id, form: calls.WorkTaskForm, task?: Entry) {
  if (!findColleague(shop, form.userId)) return new Refusal(10000, '负责人不在本店铺，请重新选择')
  const { joinUserIdList, brotherTaskWeightList = [], pid, ...rest } = form
  if (Number(pid) && !taskOf(shop, pid)) return NOT_FOUND
  const siblings = brotherTaskWeightList.filter(({ id }) => id !== task?.id && taskOf(shop, id))
  const problem = pointsProblem(shop, pid, [
    Number(form.performance),
    ...siblings.map(({ perfermance }) => perfermance),
  ])
  if (problem) return problem
  for (const { id, perfermance } of siblings) taskOf(shop, id)!.performance = perfermance
  const values = {
    ...rest,
    joined: joinUserIdList,
    performance: Number(form.performance),
    startingValue: Number(form.startingValue),
    targetValue: Number(form.targetValue),
  }
  if (task) {
    const { status, id } = task
    Object.assign(task, values, { status, id })
    addToLog(task, me, '修改了任务')
  } else {
    const id = tasks.next++
    const newTask = createTask(id, form.taskTitle, [Number(form.userId), Number(me)], 0, [0, 0], {}, now())
    tasks.entries.unshift({ ...newTask, ...values, pid: Number(pid), storeId: shop.storeId })
    if (!sameId(form.userId, me)) sendNotice(Number(form.userId), 4, '新的任务', form.taskTitle, taskPage(id))
  }
}
answerShopMemberRequest(calls.addTask, (shop, form, { userId }) => save(shop, userId, form))
answerStep(calls.editTask, 'createUserId', '修改', (task, form, userId, shop) => save(shop, userId, form, task))
answerStep(calls.deleteWorkTask, 'createUserId', '删除', ({ id }) => {
  tasks.entries = tasks.entries.filter(other => other.id !== id && other.pid !== id)
})
answerStep(calls.updateWorkTaskStatus, 'userId', '更新', (task, { status }, userId) => {
  const [realBeginDate, realEndDate] = [status ? task.realBeginDate || day(0) : '', status === 2 ? day(0) : '']
  Object.assign(task, { status, realBeginDate, realEndDate })
  addToLog(task, userId, `将任务状态改为“${STATES[status]}”`)
})
answerStep(calls.updateWorkTaskSchedule, 'userId', '更新', (task, { targetResult }, userId) => {
  task.targetResult = Number(targetResult)
  addToLog(task, userId, `将完成量更新为${targetResult}${task.targetUnit}`)
})

// --- points for finished tasks ---
answerStep(calls.taskApproval, 'createUserId', '核定', (task, { userPerformanceList }, userId) => {
  if (userPerformanceList.reduce((sum, { performancePoints }) => sum + performancePoints, 0) > task.performance)
    return refuse('分配绩效超出任务绩效点数')
  const shares = Object.fromEntries(userPerformanceList.map(share => [share.userId, share.performancePoints]))
  Object.assign(task, { shares, status: 5, pdate: day(0) })
  addToLog(task, userId, '核定了绩效点数')
  if (!sameId(task.userId, userId)) sendNotice(Number(task.userId), 4, '任务已核定', task.taskTitle, taskPage(task.id))
})
answerShopMemberRequest(calls.getPerformanceListByTaskId, (shop, { taskId }) =>
  Object.entries(taskOf(shop, taskId)?.shares ?? {}).map(([userId, directPerformance]) => ({
    userId: Number(userId),
    directPerformance,
  })),
)
answerShopMemberPageRequest(calls.getWorkbenchPerformanceList, (shop, query) => {
  const period = query.month ? `${query.year}-${query.month}` : String(query.year)
  const found = staffAccountsOf(shop)
    .filter(({ nickName, mobile }) => matchesSearch(query.keyword, nickName, mobile))
    .flatMap(({ userId, headImg, nickName, mobile }) => {
      const groups = departmentsOf(shop, userId)
      if (Number(query.groupId) && !groups.some(({ id }) => sameId(id, query.groupId))) return []
      const memberTasks = tasksOf(shop).filter(({ shares, pdate }) => userId in shares && pdate?.startsWith(period))
      return {
        userId,
        headImg,
        nickName,
        mobile,
        groupName: groups.at(-1)?.groupName,
        performance: memberTasks.reduce((sum, { performance }) => sum + performance, 0),
        totalPerformance: memberTasks.reduce((sum, { shares }) => sum + shares[userId]!, 0),
        taskNum: memberTasks.length,
        taskIds: memberTasks.map(({ id }) => id).join(),
      }
    })
  const sortField = query.orderField ? 'totalPerformance' : 'taskNum'
  return found.sort((a, b) => (query.orderType ? a[sortField] - b[sortField] : b[sortField] - a[sortField]))
})

// --- the log of a task, and the comments on it ---
answerShopMemberPageRequest(calls.workbenchOperateRecord, (shop, query) =>
  (taskOf(shop, query.taskId)?.log ?? []).map(({ userId, ...entry }) => ({ ...person(shop, userId), ...entry })),
)
answerShopMemberPageRequest(calls.pageTypeCommentsByTarget, (shop, query) =>
  (taskOf(shop, query.target) ? commentsAbout(query) : [])
    .map(entry => entry as typeof entry & Partial<calls.TaskCommentForm>)
    .reverse()
    .map(({ userId, createTime, content, fileArray, imageList }) => ({
      ...person(shop, userId),
      createTime,
      content,
      file: fileArray,
      image: imageList,
    })),
)
