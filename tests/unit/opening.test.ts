import { describe, expect, test } from 'vitest'
import { correctMinutePrice, findMinutePriceProblem } from '@/components/fields/minutePrice'
import {
  getWeekdaysWithoutServiceTimes,
  getSelectableHours,
  findServiceTimeProblem,
  addTimeSummary,
} from '@/components/fields/serviceTimes'

const slots = (...times: string[]) =>
  times.map(time => {
    const [openTime, closeTime] = time.split('-') as [string, string]
    return { openTime, closeTime }
  })
const group = (dayOfWeeks: number[], ...times: string[]) => ({ dayOfWeeks, businessHours: slots(...times) })

describe('service times', () => {
  test.each([
    [['09:00-12:00', '14:00-18:00'], ''],
    [['09:00-12:00', '12:00-18:00'], '工作时段时间不能有重复'], // The second period begins when the first one ends, which counts as an overlap.
    [['09:00-18:00', '10:00-11:00'], '工作时段时间不能有重复'],
    [['09:00-11:59', '12:00-18:00'], ''],
    [['00:00-23:59'], ''],
    [['09:45-09:30'], '结束时间必须晚于开始时间'],
  ])('the times %j report "%s"', (times, problem) => expect(findServiceTimeProblem(group([1], ...times))).toBe(problem))

  test('the chosen days are sorted and described in a text, and the other days are still free', () => {
    const kept = addTimeSummary(group([5, 1, 2, 3], '09:00-12:00', '14:00-18:00'))
    expect(kept).toMatchObject({ dayOfWeeks: [1, 2, 3, 5], timeStr: '周一至周三,周五  09:00-12:00,14:00-18:00' })
    expect(getWeekdaysWithoutServiceTimes([kept, group([7], '00:00-23:59')])).toEqual([4, 6])
  })

  test('the time picker offers only hours that leave some time between start and end', () => {
    expect(getSelectableHours(slots('09:45-18:30')[0]!)).toEqual({
      start: { minHour: 0, maxHour: 18 },
      end: { minHour: 9, maxHour: 23 },
    })
    expect(getSelectableHours(slots('09:59-18:00')[0]!)).toMatchObject({ start: { maxHour: 17 }, end: { minHour: 10 } })
  })
})

test.each([
  ['0', '1'],
  ['0.00', '0.00'],
  ['00.5', '0.5'],
  ['1.2.3', '1.2'],
  ['100.1', '100'],
  ['250', '100'],
  ['12.345', '12.34'],
  ['007', '7'],
  ['1..5', '1.5'],
  ['abc', ''],
])('the price "%s" for a minute is corrected to "%s"', (typed, price) => expect(correctMinutePrice(typed)).toBe(price))
test('a minute costs at least 1 yuan', () => {
  expect(findMinutePriceProblem('0.5')).toMatch('最低1元')
  expect(findMinutePriceProblem(1)).toBe('')
})
