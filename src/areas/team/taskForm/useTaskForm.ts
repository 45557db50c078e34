import { ref, watch } from 'vue'
import { getCardInfo } from '@/api/card'
import {
  addTask,
  editTask,
  sonWorkbenchTaskInfo,
  workbenchTaskInfo,
  type WorkTask,
  type WorkTaskForm,
  WorkTaskStatus,
} from '@/api/team'
import type { TeamEntry } from '@/components/people/teamSources'
import { confirm } from '@/utils/pages/confirm'
import { goBack, rememberCurrentPage } from '@/utils/pages/page'
import { fieldProblem } from '@/utils/pages/useFormCheck'
import { inBackground, type ApiResponse } from '@/utils/calls/request'
import { timeFormat2 } from '@/utils/text/time'
import { platformTime } from '@/utils/text/platformTime'
import { sendOnce } from '@/utils/state/sendOnce'
import { storedUser } from '@/utils/calls/token'
import { useRecordForm } from '@/services/pages/useRecordForm'
import { getTaskOwnerName } from '@/areas/team/services/tasks'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { sameId, type Id } from '@/utils/text/id'
import { toast } from '@/utils/state/toast'

/**
 * The query of the form for tasks. With `id`, the form edits this task. With `pid`, it adds a subtask to the task with this id, within the
 * days from `startDate` to `endDate`.
 */
export interface TaskQuery {
  id?: Id
  pid?: Id
  startDate?: string
  endDate?: string
  userId?: Id
  userName?: string
}
export interface SiblingTask {
  id: Id
  taskTitle: string
  performance: number | string
}
type Target = Pick<WorkTaskForm, 'startingValue' | 'targetValue' | 'targetUnit'>
export interface TaskFields extends Target {
  taskTitle: string
  owner: TeamEntry
  planBeginDate: string
  planEndDate: string
  quadrant: WorkTask['quadrant']
  performance: number | string
  remark: string
  people: TeamEntry[]
  siblings: SiblingTask[]
}

/** Thrown when a dialog has already told the user why the task can't be saved: `tellUser` shows no message for the error "cancel". */
const USER_KNOWS = new Error('cancel')

const isWhole = (value: unknown) => /^\d*$/.test(String(value))
/** Returns the first thing that is missing or wrong in a task, or undefined. */
export function findTaskProblem(task: TaskFields) {
  if (!task.taskTitle.trim()) return fieldProblem('title', '请输入任务名称')
  if (!task.planBeginDate) return fieldProblem('begin', '请选择任务开始时间')
  if (!task.planEndDate) return fieldProblem('end', '请选择任务结束时间')
  if (!task.owner.id) return fieldProblem('owner', '请选择负责人')
  if (!task.quadrant) return fieldProblem('priority', '请选择任务优先级')
  if (!isWhole(task.performance)) return fieldProblem('points', '绩效点数只能输入正整数')
  if (!isWhole(task.startingValue)) return fieldProblem('target', '任务起始值只能输入正整数')
  if (!isWhole(task.targetValue)) return fieldProblem('target', '任务目标值只能输入正整数')
}

export function useTaskForm(query: () => TaskQuery) {
  /** The stored task that the user edits. Undefined for a new task. */
  const task = ref<WorkTask>()
  const parent = ref<WorkTask>()

  /** Loads the parent task of a subtask, and returns the other subtasks that share its points. */
  async function loadFamily(pid: Id, ownId?: Id): Promise<SiblingTask[]> {
    const [parentAnswer, siblingsAnswer] = await Promise.all([
      workbenchTaskInfo({ id: pid }),
      sonWorkbenchTaskInfo({ pid }),
    ])
    if (parentAnswer.code !== 200 || !parentAnswer.data) throw parentAnswer
    if (siblingsAnswer.code !== 200) throw siblingsAnswer
    parent.value = parentAnswer.data
    return (siblingsAnswer.data ?? [])
      .filter(({ id }) => !sameId(id, ownId))
      .map(({ id, taskTitle, performance }) => ({ id, taskTitle, performance }))
  }
  /** Shows the user as the owner of a new task with the name from his business card, instead of his mobile number. */
  async function fillOwnerName() {
    const { userId: id = '', mobile = '' } = storedUser()
    const answer = await getCardInfo({ userId: id }, inBackground).catch(ignoreFailure)
    const card = answer?.code === 200 ? answer.data : undefined
    record.fill({ owner: { id, name: card?.name || card?.mobile || mobile } })
  }

  const blank = (): TaskFields => {
    const today = timeFormat2(platformTime()).slice(0, 10)
    const { userId: id = '', mobile: name = '' } = storedUser()
    return {
      taskTitle: '',
      owner: { id, name },
      planBeginDate: today,
      planEndDate: today,
      quadrant: 1,
      performance: 0,
      startingValue: 0,
      targetValue: 100,
      targetUnit: '%',
      remark: '',
      people: [],
      siblings: [],
    }
  }
  async function load(): Promise<ApiResponse<TaskFields>> {
    const { id, pid, startDate = '', endDate = '', userId = '', userName = '' } = query()
    if (id) {
      const answer = await workbenchTaskInfo({ id })
      if (answer.code !== 200 || !answer.data) throw answer
      const { userParticipationVOS, ...stored } = answer.data
      const siblings = Number(stored.pid) ? await loadFamily(stored.pid!, id) : []
      task.value = answer.data
      const people = (userParticipationVOS ?? []).map(({ userId: id, realName, nickName, headImg }) => ({
        id,
        name: realName || nickName,
        headImg,
      }))
      return {
        ...answer,
        data: {
          ...blank(),
          taskTitle: stored.taskTitle ?? '',
          owner: { id: stored.userId, name: getTaskOwnerName(stored) },
          planBeginDate: stored.planBeginDate,
          planEndDate: stored.planEndDate,
          quadrant: stored.quadrant,
          performance: stored.performance ?? '',
          startingValue: stored.startingValue ?? 0,
          targetValue: stored.targetValue ?? 100,
          targetUnit: stored.targetUnit ?? '',
          remark: stored.remark ?? '',
          people,
          siblings,
        },
      }
    }
    const data = blank()
    if (pid)
      Object.assign(data, {
        planBeginDate: startDate,
        planEndDate: endDate,
        owner: { id: userId, name: userName },
        siblings: await loadFamily(pid),
      })
    else fillOwnerName()
    return { code: 200, message: '', data }
  }

  async function save({ owner, people, siblings, ...fields }: TaskFields) {
    const stored = task.value
    const pid = stored ? stored.pid || '' : (query().pid ?? '')
    const shares = [...(stored ? [{ id: stored.id, performance: fields.performance }] : []), ...siblings]
    const form: WorkTaskForm = {
      ...fields,
      userId: owner.id,
      joinUserIdList: people.map(({ id }) => id),
      pid,
      ...(Number(pid) && {
        brotherTaskWeightList: shares.map(({ id, performance }) => ({
          id: Number(id),
          perfermance: Number(performance),
        })),
      }),
    }
    const isHere = rememberCurrentPage()
    const answer = await (stored
      ? editTask({ ...form, id: stored.id, status: stored.status })
      : sendOnce('任务', () => addTask(form), '任务管理'))
    const { code = 0, message, data } = answer
    if (!stored && code >= 10000 && code <= 10006) {
      void confirm({ title: '提示', message, confirmTxt: '确定' }) // the platform has refused the task because it breaks a rule
      throw USER_KNOWS
    }
    if (code !== 200) throw stored ? { message: message || data } : answer
    const needsApproval =
      Number(stored?.status) === WorkTaskStatus.approved && Number(fields.performance) !== Number(stored!.performance)
    record.accepted()
    if (isHere()) goBack()
    toast(needsApproval ? '您已修改绩效点，请重新核定绩效点数。' : stored ? '修改成功' : '添加成功')
  }
  const { id, pid } = query()
  // no draft for subtasks: the other subtasks, with which they share their points, may have changed by the next visit
  const record = useRecordForm({ load, save, draft: id || pid ? undefined : 'task' })
  // Swaps the two days when the start is after the end. This can also happen in an old draft: it stores only the day that the user has
  // chosen, and the form uses today for the other day.
  watch(
    () => [record.form.value.planBeginDate, record.form.value.planEndDate] as const,
    ([from, to]) => {
      if (from && to && from > to) Object.assign(record.form.value, { planBeginDate: to, planEndDate: from })
    },
  )
  return { ...record, task, parent }
}
