import { describe, expect, it } from 'vitest'
import type { WorkTask } from '@/api/team'
import { formatDaysLeft, findPointsProblem, getAllowedTaskActions } from '@/areas/team/services/tasks'

describe('tasks', () => {
  it.each<[me: number, status: WorkTask['status'], haveSon: number, leader: boolean, may: string]>([
    [1, 0, 0, true, 'setState setAmount addSubtask'],
    [1, 2, 3, false, 'setState'],
    [1, 5, 0, true, 'addSubtask'],
    [2, 1, 0, true, 'change'],
    [2, 2, 0, false, 'change approve'],
    [2, 5, 1, false, 'change approve'],
    [3, 2, 0, true, ''],
  ])(
    'user %i, in a task with status %i and %i subtasks (leader: %s), has the actions "%s"',
    (me, status, haveSon, leader, may) => {
      const actions = getAllowedTaskActions({ userId: '1', createUserId: 2, status, haveSon }, me, leader)
      expect(
        Object.entries(actions)
          .filter(([, allowed]) => allowed)
          .map(([name]) => name)
          .join(' '),
      ).toBe(may)
    },
  )

  it('a signed-out user has no actions', () => {
    const task = { userId: undefined, createUserId: undefined, status: 2, haveSon: 0 } as never
    expect(Object.values(getAllowedTaskActions(task, undefined, true))).not.toContain(true)
  })

  it.each([
    ['2026-12-23', '2026-12-22T23:59:59Z', '剩余1天'],
    ['2026-12-23', '2026-12-23T00:00:01Z', '剩余0天'],
    ['2026-12-23', '2026-12-24T00:00:00Z', '超期1天'],
    ['2026-12-23', '2026-12-20T12:00:00Z', '剩余3天'],
    ['2026-12-23', '2026-12-25T12:00:00Z', '超期2天'],
    ['', '2026-12-23T00:00:00Z', ''],
    ['soon', '2026-12-23T00:00:00Z', ''],
  ])('a task that ends on "%s" shows at %s: "%s"', (end, opened, text) =>
    expect(formatDaysLeft(end, Date.parse(opened))).toBe(text),
  )

  it.each([
    [['3', 3, '4'], 10, ''],
    [[4, 3, 4], 10, '所有任务绩效点数和不能大于父级任务绩效点数'],
    [['', 0], 0, ''],
    [['1.5'], 10, '绩效点数只能输入正整数'],
    [[1, '-2'], 10, '绩效点数只能输入正整数'],
    [['99999'], undefined, ''],
  ])('the points %j for the subtasks of a task with %s points report "%s"', (lines, limit, problem) =>
    expect(findPointsProblem(lines, limit)).toBe(problem),
  )
})
