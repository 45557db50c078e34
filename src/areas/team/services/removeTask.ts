import { deleteWorkTask, type WorkTask } from '@/api/team'
import { accepted } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { toast } from '@/utils/state/toast'

/**
 * Deletes a task after the user has confirmed it. Returns whether it was deleted. `taskLabel` is the word for the task in the question to the
 * user, such as 子任务.
 */
export async function removeTask({ id, taskTitle }: WorkTask, taskLabel = '任务') {
  const message = `确定要删除这个${taskLabel}吗？`
  if (!(await confirm({ title: '提示', message, about: taskTitle, confirmTxt: '立即删除' }))) return false
  await accepted(deleteWorkTask({ id }))
  toast('删除成功')
  return true
}
