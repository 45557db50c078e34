import { type WorkTask, type WorkTaskScope, WorkTaskStatus } from '@/api/team'
import { sameId, type Id } from '@/utils/text/id'

/** The states of a task, by their codes. `tab` is the name of the state in the tabs above a list. */
export const taskStates: Record<number, { text: string; tab: string; icon: string; colour: string }> = {
  [WorkTaskStatus.waiting]: { text: '未执行', tab: '未执行', icon: 'i-lucide-square', colour: 'text-third' },
  [WorkTaskStatus.running]: { text: '执行中', tab: '执行中', icon: 'i-lucide-clock-3', colour: 'text-brand' },
  [WorkTaskStatus.done]: { text: '已完成', tab: '待核定', icon: 'i-lucide-circle-check', colour: 'text-ok' },
  [WorkTaskStatus.approved]: { text: '已核定', tab: '已核定', icon: 'i-lucide-circle-check', colour: 'text-ok' },
}
export const TASK_STATUSES = Object.values(WorkTaskStatus)

/** The states that the person responsible for a task (负责人) can set. */
export const settableTaskStates = ([WorkTaskStatus.waiting, WorkTaskStatus.running, WorkTaskStatus.done] as const).map(
  value => ({ value, label: taskStates[value]!.text }),
)

/** The priorities of tasks, the highest first. */
export const taskPriorities = [
  { value: 1 as const, label: '重要且紧急', colour: '#d12a1e' },
  { value: 2 as const, label: '重要不紧急', colour: '#c98200' },
  { value: 3 as const, label: '紧急不重要', colour: '#326afb' },
  { value: 4 as const, label: '不重要不紧急', colour: '#137a3a' },
]
export const findTaskPriority = (code: unknown) => taskPriorities.find(({ value }) => value === Number(code))

export const taskScopes: { id: WorkTaskScope; value: string }[] = [
  { id: 0, value: '全部任务' },
  { id: 1, value: '我负责的' },
  { id: 2, value: '我参与的' },
  { id: 3, value: '我发布的' },
]

export const getTaskOwnerName = ({ realName, nickName }: Pick<WorkTask, 'realName' | 'nickName'>) =>
  realName || nickName || ''

/**
 * Returns which actions a user may take on a task. `me` is the user's id. `leader` says whether he leads a department or owns the shop.
 */
export function getAllowedTaskActions(
  { userId, createUserId, status, haveSon }: Pick<WorkTask, 'userId' | 'createUserId' | 'status' | 'haveSon'>,
  me: Id | undefined,
  leader = false,
) {
  const isOwner = !!me && sameId(userId, me)
  const isPublisher = !!me && sameId(createUserId, me)
  const isApproved = Number(status) === WorkTaskStatus.approved
  return {
    setState: isOwner && !isApproved,
    setAmount: isOwner && !isApproved && !Number(haveSon),
    addSubtask: isOwner && leader,
    change: isPublisher,
    approve: isPublisher && (isApproved || Number(status) === WorkTaskStatus.done),
  }
}

/**
 * Returns how many days are left until the last day of a task, or how many it is overdue. The days are counted from `openedAt`, the time
 * when the page was opened, to the beginning of the last day in UTC.
 */
export function formatDaysLeft(end: string | undefined, openedAt: number) {
  const days = Math.ceil((Date.parse(end ?? '') - openedAt) / 86400000)
  if (Number.isNaN(days)) return ''
  return days < 0 ? `超期${-days}天` : `剩余${Math.abs(days)}天`
}

const isWhole = (points: unknown) => /^\d*$/.test(String(points ?? ''))
export const sumPoints = (lines: unknown[]) => lines.reduce<number>((sum, points) => sum + Number(points || 0), 0)
/** Returns why the user can't give these points for a task, or '' when he can. The sum of the points may not be greater than `limit`. */
export function findPointsProblem(lines: unknown[], limit = Infinity) {
  if (!lines.every(isWhole)) return '绩效点数只能输入正整数'
  return sumPoints(lines) > limit ? '所有任务绩效点数和不能大于父级任务绩效点数' : ''
}
