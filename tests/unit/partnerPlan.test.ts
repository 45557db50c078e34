import { expect, test, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { getShortReportList, getTodayShortReportTotal } from '@/api/partners/members'
import { usePartnerNews } from '@/areas/partners/plan/partnerPlan/usePartnerNews'
import { useRoleChange } from '@/areas/partners/members/teamMembers/useIdentity'
import { judgmentShow, findCommissionRateProblem } from '@/areas/partners/members/teamMembers/identityRules'
import { formatWeekLabel } from '@/areas/partners/members/memberProfile/formatWeekLabel'
import { phone } from './uni'

test('the news load again after they were shown twice, and the summary loads every minute while the page is visible', async () => {
  vi.useFakeTimers()
  let data: object[] = [{ content: '一' }, { content: '二' }]
  phone.answer = () => ({ data: { code: 200, data } })
  const countRequests = ({ path }: { path: string }) =>
    phone.sent.filter(({ url }) => url.replace(/\/+/g, '/').endsWith(path.replace(/\/+/g, '/'))).length
  const news = usePartnerNews()
  const settle = () => vi.advanceTimersByTimeAsync(0)

  news.start()
  await settle()
  expect(news.texts.value).toEqual(['一', '二'])
  news.changIndex(1)
  news.changIndex(0)
  expect(countRequests(getShortReportList)).toBe(1)
  news.changIndex(1)
  expect(countRequests(getShortReportList)).toBe(2)

  await vi.advanceTimersByTimeAsync(60000)
  expect(countRequests(getTodayShortReportTotal)).toBe(2)
  news.start() // the page is shown again: this call must not start a second timer
  await vi.advanceTimersByTimeAsync(60000)
  expect(countRequests(getTodayShortReportTotal)).toBe(4)

  news.start()
  news.stop() // the page is hidden before the answer arrives
  await vi.advanceTimersByTimeAsync(180000)
  expect(countRequests(getTodayShortReportTotal)).toBe(5)

  data = []
  news.start()
  await vi.advanceTimersByTimeAsync(180000)
  expect(countRequests(getTodayShortReportTotal)).toBe(6)
  expect(news.texts.value).toEqual(['一', '二'])
  vi.useRealTimers()
})

test('a partner can set the role of members below him, but not of other partners', () => {
  const me = (standing: number, options = 1) => ({
    standing,
    statusLevelResponses: Array.from({ length: options }, () => ({ name: '销售顾问', code: 'D003' })),
  })
  const editableRoles = (user: ReturnType<typeof me>) =>
    [0, 1, 2, 3, 4, 5, 9].filter(standing => judgmentShow({ standing }, user))
  expect(editableRoles(me(1))).toEqual([0, 3, 9])
  expect(editableRoles(me(9))).toEqual([0, 3])
  expect(editableRoles(me(3))).toEqual([])
  expect(editableRoles(me(1, 0))).toEqual([])
  expect(judgmentShow({ standing: 0 }, undefined)).toBe(false)
})

test('the rates load after the code of the superior was confirmed, even if the grade was chosen before', async () => {
  let confirm = () => {}
  const checked = new Promise<void>(resolve => {
    confirm = resolve
  })
  phone.answer = async ({ url }) => {
    if (/checkoutUserCode/i.test(url)) await checked
    const rates = { userGradeList: [{ saleBusinessType: 1, commissionAmount: 46 }], currentTeamGradeList: [] }
    return { data: { code: 200, data: /ClassPremium/i.test(url) ? rates : true } }
  }
  const form = effectScope().run(() => useRoleChange({ id: 1 }, { standing: 1, statusLevelResponses: [] }, () => {}))!
  const checking = form.parent.choose('C1')
  form.grade.value = { text: '银牌', values: 'XS02', sort: 2 }
  await nextTick()
  expect(form.teamGradeList.value).toEqual([])
  confirm()
  await checking
  await expect.poll(() => form.teamGradeList.value).toHaveLength(1)
})

test('a rate must be a number that does not exceed its maximum', () => {
  const rate = (commissionAmount: string | number) => [{ saleBusinessType: 1, commissionAmount }]
  const table: [rate: string | number, problem?: string][] = [
    [0],
    ['12.5'],
    [20],
    ['20.1', '最大值为20%'],
    ['abc', '请输入正确的佣金比例'],
    ['-5', '请输入正确的佣金比例'],
    ['', '请输入正确的佣金比例'],
  ]
  for (const [value, problem] of table)
    expect(findCommissionRateProblem(rate(value), rate(20)), String(value)).toBe(problem)
  expect(findCommissionRateProblem([], [])).toBe('请选择销售等级')
})

test('a week is shown by its first and its last day', () => {
  expect(formatWeekLabel('2026-12-28')).toBe('2026/12/28 - 01/03')
  expect(formatWeekLabel('2027-01-28')).toBe('2027/01/28 - 02/03')
})
