import { expect, test } from 'vitest'
import { calculateMembershipPrice, toMembershipPlans } from '@/areas/writing/membership/plans'
import { shortenNumber } from '@/areas/writing/briefcase/home/figures'
import { toSourceKindsText, toggleSourceKind } from '@/areas/writing/briefcase/topicDraft/sourceKinds'
import { findMissingField, toRequestValues, fillDates } from '@/areas/writing/briefcase/formDraft/formValues'

test.each([
  [0, '0'],
  [10000, '10000'],
  [10001, '1.0w'],
  [14500, '1.5w'],
  [12500, '1.3w'],
  [100000000, '10000.0w'],
  [150000000, '1.5亿'],
])('the total %d is shown as %s', (total, text) => expect(shortenNumber(total)).toBe(text))

test.each([
  ['a single kind replaces "all kinds"', [0], 4, '4'],
  ['"all kinds" replaces single kinds', [1, 5], 0, ''],
  ['the kinds are sent in ascending order', [5], 1, '1,5'],
  ['the last chosen kind can be removed', [5], 5, ''],
])('choosing the kinds of sources for a text: %s', (_, chosen, tap, sent) =>
  expect(toSourceKindsText(toggleSourceKind(chosen, tap))).toBe(sent),
)

test('an empty text is sent as "", an empty date as today, and an empty field with a default value as that value', () => {
  const field = { id: 1, title: '', isRequired: 0 as const }
  const fields = [
    { ...field, paramName: 'remark', inputType: 4 as const },
    { ...field, paramName: 'to', inputType: 5 as const },
    { ...field, paramName: 'sign', inputType: 1 as const, defaultValue: '办公室' },
    { ...field, paramName: 'from', inputType: 5 as const, isRequired: 1 as const },
  ]
  expect(findMissingField(fields, { remark: '' })).toBe(3)
  expect(findMissingField(fields, { from: 1 })).toBe(-1)
  expect(toRequestValues(fields, { remark: '', from: 1767196800000 })).toEqual({
    remark: '',
    to: expect.any(Number),
    sign: '办公室',
    from: '1767196800000',
  })
})

test('a date that the user has not chosen gets the value of a date that he has chosen', () => {
  const fields = ['from', 'to', 'signed'].map(paramName => ({
    id: 1,
    title: '',
    isRequired: 1 as const,
    paramName,
    inputType: 5 as const,
  }))
  expect(fillDates(fields, { to: 1826985600000, name: '启事' })).toEqual({
    from: 1826985600000,
    to: 1826985600000,
    signed: 1826985600000,
    name: '启事',
  })
  expect(fillDates(fields, { from: 1, to: 2 })).toEqual({ from: 1, to: 2, signed: 1 })
  expect(findMissingField(fields, fillDates(fields, {}))).toBe(0)
})

test('the postage is added once to the price of a membership; a plan that is not sold has no id', () => {
  const [month, quarter] = toMembershipPlans([{ id: 1, name: '', price: 25.1, productCode: 'x.vip.month1' }])
  expect([calculateMembershipPrice(month!, false), calculateMembershipPrice(month!, true), quarter!.id]).toEqual([
    25.1,
    35.1,
    undefined,
  ])
})
