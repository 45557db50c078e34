import { button, visibleText, tapBackArrow } from './screen'
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import {
  addTask,
  calendarTaskList,
  editTask,
  getPerformanceListByTaskId,
  taskApproval,
  updateWorkTaskSchedule,
  updateWorkTaskStatus,
  userTaskListByDate,
  workbenchTaskInfo,
} from '@/api/team'
import { tasks } from '../../sandbox/team/tasks'
import { expect, startAs, test } from './fixture'
import { switchUser } from './friend'
import { loseNextAnswer } from './prepare'

const MANAGER = '/#/pages_potential_stores/taskManager/taskManager'
const sheet = (page: Page) => page.locator('.wd-popup').locator('visible=true')
async function confirm(page: Page, words: string) {
  await sheet(page).locator('uni-button', { hasText: words }).click()
  await expect(sheet(page)).toHaveCount(0)
}
const tick = (page: Page, name: string) =>
  sheet(page).locator('.min-h-11', { hasText: name }).locator('.i-lucide-circle').click()

test('a task is created, divided into subtasks, completed and approved, and its approval can be changed', async ({
  page,
  sandbox,
}) => {
  test.slow()
  await startAs(page, 'owner')
  await page.goto(MANAGER)
  await page.locator('.i-lucide-plus').locator('visible=true').click()
  await page.locator('textarea').first().fill('季度总结')
  await page.locator('#field-owner').click()
  await visibleText(page, '诉讼部(7)').click()
  await tick(page, '陈嘉树')
  await confirm(page, '完成')
  await visibleText(page, '参与人').click()
  await visibleText(page, '非诉讼部(1)').click()
  await tick(page, '林晚晴')
  await visibleText(page, '全部').click()
  await visibleText(page, '赵清越').click()
  await confirm(page, '完成')
  await visibleText(page, '绩效').click()
  await sheet(page).locator('input').fill('20')
  await confirm(page, '确定')
  await button(page, '确定添加').dblclick()
  await expect(visibleText(page, '1.季度总结')).toBeVisible()
  expect(sandbox.sent(addTask)).toMatchObject([{ userId: 1301, joinUserIdList: [1302, 1304], performance: '20' }])
  const { id } = tasks.entries[0]!

  // The person in charge of the task adds a subtask. Points that were typed but not confirmed are not saved.
  await switchUser(page, 'leader')
  await page.goto(`/#/pages_potential_stores/taskDetails/taskDetails?id=${id}`)
  await button(page, '添加子任务').click()
  await page.locator('textarea').first().fill('收集数据')
  await visibleText(page, '绩效').click()
  await sheet(page).locator('input').fill('21')
  await page.waitForTimeout(200) // a field reports typed text up to 100 ms late
  await button(page, '确定').click()
  await expect(visibleText(page, '所有任务绩效点数和不能大于父级任务绩效点数')).toBeVisible()
  await sheet(page).locator('input').fill('15')
  await page.waitForTimeout(200)
  await confirm(page, '确定')
  await visibleText(page, '绩效').click()
  await sheet(page).locator('input').fill('1')
  await sheet(page).locator('.i-lucide-x').click()
  await button(page, '确定添加').click()
  await expect(visibleText(page, '1.收集数据')).toBeVisible()
  expect(tasks.entries[0]).toMatchObject({ pid: id, performance: 15 })

  // A completed subtask also shows as completed in its task. A task without subtasks has its own progress.
  await visibleText(page, '1.收集数据').click()
  await visibleText(page, '任务状态').click()
  await loseNextAnswer(page, updateWorkTaskStatus) // the platform saves the new state, although its answer is lost
  await visibleText(page, '已完成').click()
  await expect(visibleText(page, '网络错误，请稍后重试')).toBeVisible()
  await expect(visibleText(page, '已完成')).toBeVisible()
  await tapBackArrow(page)
  await expect(visibleText(page, '已完成')).toBeVisible()
  await page.locator('.i-lucide-trash-2').locator('visible=true').click()
  await visibleText(page, '立即删除').click()
  await expect(visibleText(page, '暂无子任务')).toBeVisible()
  await visibleText(page, '请输入完成量').click()
  await sheet(page).locator('input').fill('100')
  await page.waitForTimeout(200)
  sandbox.next(updateWorkTaskSchedule, { code: 4001, message: '系统繁忙' })
  await confirm(page, '确定')
  await expect(visibleText(page, '请输入完成量')).toBeVisible() // the field shows its placeholder again, not the value that the platform has refused
  await visibleText(page, '请输入完成量').click()
  await sheet(page).locator('input').fill('100')
  await page.waitForTimeout(200)
  await confirm(page, '确定')
  await expect(page.getByText('100%').locator('visible=true')).toHaveCount(2)
  tasks.entries[0]!.status = 2

  await switchUser(page, 'owner')
  await page.goto(MANAGER)
  await visibleText(page, '1.季度总结').click()
  await visibleText(page, '评论').click()
  await button(page, '写评论').click()
  const comment = sheet(page).locator('textarea')
  await comment.fill('数据很全')
  await sheet(page).locator('.i-lucide-x').click()
  await button(page, '立即核定').click()
  const plus = (name: string) =>
    sheet(page).locator('.min-h-12', { hasText: name }).locator('.wd-input-number__action').last()
  await plus('陈嘉树').click({ clickCount: 3 })
  await plus('林晚晴').click()
  await sheet(page).locator('input').last().fill('99')
  await sheet(page).locator('uni-button', { hasText: '立即核定' }).click()
  await expect(visibleText(page, '分配绩效的总和不能大于20')).toBeVisible() // the app corrects the points and sends nothing yet
  await expect(sheet(page).locator('input').last()).toHaveValue('20') // the app has replaced 99 by 20, the highest number that is allowed
  await sheet(page).locator('input').last().fill('0')
  await page.waitForTimeout(500)
  sandbox.next(workbenchTaskInfo, { code: 4001, message: '系统繁忙' })
  await confirm(page, '立即核定')
  await expect(button(page, '立即核定')).toHaveCount(0)
  await button(page, '重试').click()
  await expect(button(page, '重新核定')).toBeVisible()
  const points = (userId: number, performancePoints: number) => ({ userId, performancePoints })
  sandbox.next(getPerformanceListByTaskId, { code: 4001, message: '绩效加载失败' })
  await button(page, '重新核定').click()
  await expect(visibleText(page, '绩效加载失败')).toBeVisible()
  await expect(sheet(page)).toHaveCount(0)
  await button(page, '重新核定').click()
  await plus('林晚晴').click()
  await confirm(page, '立即核定')
  expect(sandbox.sent(taskApproval)).toEqual([
    { taskId: id, isUpdate: 0, userPerformanceList: [points(1301, 3), points(1302, 1), points(1304, 0)] },
    { taskId: id, isUpdate: 1, userPerformanceList: [points(1301, 3), points(1302, 2), points(1304, 0)] },
  ])
  await button(page, '写评论').click()
  await expect(comment).toHaveValue('数据很全') // the page was created again after each approval

  await page.goto('/#/pages_potential_stores/performance/performance')
  const row = page.locator('.rounded-card', { hasText: '林晚晴' }).locator('visible=true')
  await expect(row).toContainText('实得点数8')
  await row.click()
  await expect(visibleText(page, '核定点数：2')).toBeVisible()
})

test('a task that failed to load cannot be saved, and changing the title of a loaded task keeps everything else', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  sandbox.next(workbenchTaskInfo, { code: 4001, message: '系统繁忙' })
  await page.goto('/#/pages_potential_stores/addTask/addTask?id=7001')
  await expect(visibleText(page, '加载失败')).toBeVisible()
  await expect(button(page, '确定修改')).toHaveCount(0)
  await button(page, '重试').click()
  await page.locator('textarea').first().fill('整理全部客户资料')
  await page.waitForTimeout(200)
  await button(page, '确定修改').click()
  await expect.poll(() => sandbox.sent(editTask)).toHaveLength(1)
  expect(sandbox.sent(editTask)).toMatchObject([
    { taskTitle: '整理全部客户资料', userId: 1301, joinUserIdList: [1302, 1305], performance: 30, status: 1 },
  ])
  expect(tasks.entries.find(({ id }) => id === 7001)!.remark).toContain('按合同类型归档')
})

test('the calendar loads the tasks of the tapped day, and the overview of the month on the screen', async ({
  page,
  sandbox,
}) => {
  const month = dayjs().format('YYYY-MM')
  const middleOfNextMonth = dayjs().add(1, 'month').format('YYYY-MM-15')
  const requestedDates = () =>
    [userTaskListByDate, calendarTaskList].map(call => sandbox.sent<{ date: string }>(call).at(-1)?.date)
  await startAs(page, 'owner')
  await page.goto(MANAGER)
  await page.locator('.i-lucide-calendar-days').first().click()
  for (const day of [`${month}-11`, `${month}-12`]) {
    await page.locator(`[data-day="${day}"]`).click()
    await expect.poll(requestedDates).toEqual([day, dayjs().format('YYYY-MM-DD')])
  }
  await page.locator('.i-lucide-chevron-right').locator('visible=true').first().click()
  await expect.poll(requestedDates).toEqual([`${month}-12`, middleOfNextMonth])
  await page.locator('.i-lucide-layout-grid').click()
  await expect(page.locator(`[data-day="${middleOfNextMonth}"] .bg-brand`)).toBeVisible()
  expect(requestedDates()[0]).toBe(middleOfNextMonth)
})
