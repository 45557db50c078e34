import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import type { CommissionEntry } from '@/api/partners/commissions'
import { useFilter } from '@/components/filters/useFilter'
import {
  formatCommissionAmount,
  describeCommission,
  describeRefund,
  type CommissionListKind,
} from '@/areas/partners/services/commissionLines'
import {
  toCommissionListRequest,
  getInitialCommissionFilterValues,
  createEmptyCommissionFilter,
  type CommissionFilterValues,
} from '@/areas/partners/commissions/commissionList/ledgerQuery'
import type { CommissionListQuery, SalesPageQuery } from '@/areas/partners/queries'
import { extractServiceTitle, getServicePictureUrl } from '@/areas/partners/promotion/promotedService'
import {
  createEmptySalesFilter,
  getInitialSalesFilterValues,
  toSalesListRequest,
} from '@/areas/partners/services/salesQuery'
import { useListWithSums } from '@/areas/partners/services/useListWithSums'
import { breakIntoLines } from '@/utils/files/drawPoster'
import './uni'

const today = dayjs().format('YYYY-MM-DD')
const isToday = { startTime: `${today} 00:00:00`, endTime: `${today} 23:59:59` }

test('the list of commissions is requested with the conditions of its address and of the filter, and shows whether the filter is in use', () => {
  const table: [route: CommissionListQuery, change: Partial<CommissionFilterValues>, body: object, marked: boolean][] =
    [
      [
        {},
        {},
        { new: false, standing: '', timeSort: 0, commissionStatus: null, orderType: null, startTime: '' },
        false,
      ],
      [{ status: '0', new: 2 }, {}, { commissionStatus: 0, new: true }, false],
      [{ status: '-1', new: '1' }, {}, { commissionStatus: null, new: false }, false],
      [{ status: '', today: 'true', all: 'true' }, {}, { commissionStatus: null, ...isToday, all: true }, false],
      [{ standing: '2' }, {}, { standing: '' }, false],
      [{ standing: '2', team: 'true', userId: 7 }, {}, { standing: 2, userId: 7 }, false],
      [{ isSettleAccounts: 'true' }, { status: 1 }, { commissionStatus: 1, settleAccounts: true }, true],
      [{}, { orderType: 0, timeSort: '' }, { orderType: 0, timeSort: '' }, false],
      [{}, { days: { from: '2026-3-5', to: '' } }, { startTime: '2026-03-05 00:00:00', endTime: '' }, true],
    ]
  for (const [route, change, body, marked] of table) {
    const opened = () => getInitialCommissionFilterValues(route)
    const filter = useFilter(opened, createEmptyCommissionFilter, ['timeSort', 'orderType'], opened)
    Object.assign(filter.values.value, change)
    expect(toCommissionListRequest(route, filter.take(), ''), JSON.stringify(route)).toMatchObject(body)
    expect(filter.active.value, JSON.stringify([route, change])).toBe(marked)
    filter.reset()
    expect([filter.active.value, filter.values.value]).toEqual([false, createEmptyCommissionFilter()])
  }
  expect(toCommissionListRequest({}, createEmptyCommissionFilter(), undefined)).not.toHaveProperty('productType')
})

test('a search in the sales finds the person who has recommended them, and in the company’s sales the buyer', () => {
  const sales = (route: SalesPageQuery, company: boolean) =>
    toSalesListRequest(
      route,
      { ...getInitialSalesFilterValues(route), number: '8026' },
      { orderNo: '', productType: '', company },
    )
  expect(sales({ new: '1', today: 'true' }, false)).toMatchObject({ number: '8026', new: true, ...isToday })
  expect(sales({ new: '2' }, true)).toMatchObject({ name: '8026', new: false, memberlevel: [] })
  expect(sales({}, true)).not.toHaveProperty('orderType')
  expect(createEmptySalesFilter().timeSort).toBe(0)
})

test('each list shows a commission with the people, the amount and the refund that matter there', () => {
  const entry: CommissionEntry = {
    payNumber: 'B',
    receiptorId: 1,
    receiptorNumber: 'R',
    incomeRelation: '直推',
    parentId: '2',
    parentNumber: 'P',
    teamId: 3,
    teamNumber: 'T',
    commission: -5,
    actualAmount: 0,
    refund: 1,
  }
  const peopleIn = (place: CommissionListKind, change: CommissionEntry = {}) =>
    describeCommission({ ...entry, ...change }, place)
      .flat()
      .filter(({ label }) => !/售价|比例/.test(label))
      .map(({ label, value }) => label.slice(0, 1) + value)
      .join(' ')
  const places: [CommissionListKind, people: string, amount: string, refund: string][] = [
    ['own', '下B 推P 团T', '-5元', '退单(0元)'],
    ['team', '下B 直推 收R 团T', '-5元', '退单(0元)'],
    ['sale', '下B 直推 推R', '+0元', ''],
    ['wallet', '下B 收R 团P', '-5元', '退单'],
    ['paid', '下B 直推 收R 团P', '-5元', ''],
    ['withdrawal', '', '-5元', '退单'],
  ]
  for (const [place, people, amount, refund] of places) {
    expect(peopleIn(place), place).toBe(people)
    expect([formatCommissionAmount(entry, place), describeRefund(entry, place)], place).toEqual([amount, refund])
  }
  expect(peopleIn('own', { teamId: 2 })).toBe('下B 推P')
  expect(peopleIn('wallet', { parentId: '1' })).toBe('下B 收R')
  expect(formatCommissionAmount({ commission: 0 }, 'wallet')).toBe('')
  expect(formatCommissionAmount({ commission: 0 }, 'paid')).toBe('+0元')
})

test('when a list loads again, the sums above it change with its rows', async () => {
  let totalAmount = 5
  const { list, sums } = useListWithSums(
    () => ({ mobile: '' }),
    async () => ({ code: 200, message: '', data: { data: [{ amount: totalAmount }], total: 1, totalAmount } }),
  )
  await list.reload()
  totalAmount = 8
  await list.reload()
  expect([list.rows.value, sums.value]).toMatchObject([[{ amount: 8 }], { totalAmount: 8 }])
})

test('a promoted service has a complete picture address and a short title, which takes two lines on its poster', () => {
  expect(getServicePictureUrl('https://a.b/c.png')).toBe('https://a.b/c.png')
  expect(getServicePictureUrl('goods/c.png')).toMatch(/.\/goods\/c\.png$/)
  expect(getServicePictureUrl('')).toMatch(/yx_service\.png$/)
  expect(extractServiceTitle('<p>劳动合同（2026版）, Word【新】</p><p>更多</p>')).toBe('劳动合同（版）【新】')
  expect(extractServiceTitle('<p>Word 2026</p>')).toBe('')
  const width = (text: string) => text.length
  expect(breakIntoLines('一二三四', 4, width)).toEqual(['一二三四'])
  expect(breakIntoLines('一二三四五六七八', 4, width)).toEqual(['一二三四', '五六七八'])
  expect(breakIntoLines('一二三四五六七八九', 4, width)).toEqual(['一二三四', '五六七…'])
  expect(breakIntoLines('in the garden. 好', 7, width)).toEqual(['in the ', 'garden…'])
})
