/*
 * Checks which single problem an order for books reports for each edition, and that the receiver
 * is reduced to the fields the edition needs.
 */
import { expect, test } from 'vitest'
import { receiverAsJson, findDeliveryProblem } from '@/areas/essays/buyPack/bookDelivery'

const nobody = { mail: '', name: '', phone: '', address: '' }
/**
 * Mail and phone are both invalid here, so the result shows which field an edition looks at:
 * 'paper' complains about the phone and passes over the mail.
 */
const reader = { mail: 'shen', name: '沈青禾', phone: '12812346021', address: '文三路188号' }

test.each([
  ['mail', nobody, '请填写电子邮箱'],
  ['mail', reader, '请输入有效的邮箱地址'],
  ['mail', { ...nobody, mail: '沈青禾@example.com' }, '请输入有效的邮箱地址'],
  ['mail', { ...nobody, mail: 'shen@example.com' }, ''],
  ['paper', { ...reader, address: ' ' }, '请填写收件地址'],
  ['paper', reader, '请输入有效的手机号码'],
  ['paper', { ...reader, phone: '13812346021' }, ''],
] as const)('an order for books by %s with the receiver %o reports "%s"', (edition, receiver, problem) =>
  expect(findDeliveryProblem(edition, receiver)).toBe(problem),
)

test('the order for a printed book contains no e-mail address', () =>
  expect(JSON.parse(receiverAsJson('paper', reader))).toEqual({
    name: '沈青禾',
    phone: '12812346021',
    address: '文三路188号',
  }))
