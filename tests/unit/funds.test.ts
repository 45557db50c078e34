/*
 * Covers the checks that stand between a user and his money, and the way dates and card numbers
 * are written. The tables of withdrawals and payout accounts give one text per case, with '' for
 * input that is accepted. Where several things are wrong, the expected text also fixes which one
 * is reported first.
 */
import { expect, test } from 'vitest'
import { toBackendPeriod, formatDateSpan } from '@/components/filters/dateSpan'
import { formatBankCardNumber } from '@/areas/funds/payoutAccounts/formatBankCardNumber'
import { findWithdrawalProblem, type Withdrawal } from '@/areas/funds/services/withdrawal'
import { findPayoutAccountProblem } from '@/utils/text/payoutAccount'

const account = { id: 1 }
// Each row changes a few fields of the valid form below. The balance itself may be withdrawn: 500
// of 500 passes and 500.01 does not. Commission, kind 2, ignores the minimum, so 0.01 passes
// although the minimum is 10. An empty amount is reported as too small and not as a wrong number.
test.each<[what: string, changes: Partial<Withdrawal>, problem: string]>([
  ['the whole balance', { amount: '500' }, ''],
  ['an amount that begins with a point', { amount: '.5', minimum: 0 }, ''],
  ['less than the minimum', { amount: '9.99' }, '提现金额不能小于10元'],
  ['no amount', { amount: '' }, '提现金额不能小于10元'],
  ['0.01 yuan more than the balance', { amount: '500.01' }, '提现金额不能大于500元'],
  ['an amount from an empty deposit', { kind: 3, amount: '10', available: 0 }, '提现金额不能大于0元'],
  ['no amount of commission', { kind: 2, amount: '' }, '提现佣金不能小于或等于0元'],
  ['a small amount of commission', { kind: 2, amount: '0.01' }, ''],
  ['more commission than there is', { kind: 2, amount: '501' }, '提现佣金不能大于500元'],
  ['no payment method', { way: undefined }, '请选择提现方式'],
  ['no WeChat account', { way: 0, account: undefined }, '请先绑定微信！'],
  ['no Alipay account', { way: 1, account: undefined }, '请先绑定支付宝！'],
  ['no bank card', { way: 2, account: undefined }, '请先选择银行卡！'],
  ['two decimal points', { amount: '1.2.3' }, '提现金额只能为数字'],
  ['leading zeros', { amount: '0020' }, '提现金额只能为数字'],
  ['a fraction of 0.01 yuan', { amount: '11.005' }, '提现金额最多两位小数'],
  ['a decimal point at the end', { amount: '20.' }, '提现金额只能为数字'],
])('a withdrawal with %s is accepted or reports its problem', (_, changes, problem) => {
  const form: Withdrawal = { kind: 0, amount: '20', minimum: 10, available: 500, way: 2, account }
  expect(findWithdrawalProblem({ ...form, ...changes })?.text ?? '').toBe(problem)
})

const bank = { name: '沈青禾', openingBankName: '招商银行', subBranchName: '滨江支行' }
// The last digit of a named card is a Luhn check digit: the sum for ...1486 is 80, a multiple of
// ten, and for ...1487 it is 81. The length is not checked, so '0' with the sum 0 passes. An
// account of the type 'alipay' is a mobile number, while 'namedAlipay' also takes an e-mail
// address.
test.each<[...Parameters<typeof findPayoutAccountProblem>, string]>([
  ['alipay', { alipayAccount: '' }, '请输入支付宝手机号'],
  ['alipay', { alipayAccount: '12800000003' }, '请输入正确的支付宝手机号'],
  ['alipay', { alipayAccount: '19900000003' }, ''],
  ['card', { unitAccount: '1', unitName: 'A', openingBankName: 'B', mobile: '1380000000' }, '请输入正确的手机号'],
  ['card', { unitAccount: '1', unitName: 'A', openingBankName: '', mobile: '' }, '请输入开户行'],
  ['namedAlipay', { name: '', alipayAccount: '13800000003' }, '请输入姓名'],
  ['namedAlipay', { name: 'A', alipayAccount: '013800000003' }, ''],
  ['namedAlipay', { name: 'A', alipayAccount: '19900000003' }, ''],
  ['namedAlipay', { name: 'A', alipayAccount: 'a@b.c' }, ''],
  ['namedAlipay', { name: 'A', alipayAccount: 'a@bc' }, '请输入正确的支付宝账号'],
  ['namedCard', { ...bank, unitAccount: '4539578763621486' }, ''],
  ['namedCard', { ...bank, unitAccount: '4539578763621487' }, '请输入正确的银行卡号'],
  ['namedCard', { ...bank, unitAccount: '0' }, ''],
  ['namedCard', { ...bank, unitAccount: '45395787-63621486' }, '请输入正确的银行卡号'],
])('an account of the type %s with %j reports "%s"', (way, fields, problem) =>
  expect(findPayoutAccountProblem(way, fields)?.text ?? '').toBe(problem),
)

test('a range of dates is sent without leading zeros, and a single date lasts the whole day', () => {
  // Whichever end is filled in, the other one takes the same date, from the first to the last
  // second of the day.
  const day = { startTime: '2024-3-5 00:00:00', endTime: '2024-3-5 23:59:59' }
  expect(toBackendPeriod({ from: '2024-3-5', to: '' })).toEqual(day)
  expect(toBackendPeriod({ from: '', to: '2024-3-5' })).toEqual(day)
  expect(toBackendPeriod({ from: '', to: '' })).toEqual({ startTime: '', endTime: '' })
  expect(formatDateSpan({ from: '2024-3-5', to: '' }, '创建时间')).toBe('2024-3-5至2024-3-5')
})

test('the number of a bank card is shown in groups of four characters', () => {
  // These 19 characters make four full groups and a rest of three. The 15 characters in the next
  // line are left as they are.
  expect(formatBankCardNumber('622202*********5674')).toBe('6222 02** **** ***5 674')
  expect(formatBankCardNumber('622202*****5674')).toBe('622202*****5674')
})
