/*
 * Checks the header a user enters for an invoice, the rows an issued invoice shows, and the bounds
 * of a period.
 */
import { expect, test } from 'vitest'
import type { InvoiceHeader, IssuedInvoice } from '@/api/orders/order'
import { getIssuedInvoiceRows, getOptionalInvoiceRows } from '@/areas/orders/invoices/invoiceRows'
import { findInvoiceHeaderProblem } from '@/areas/orders/invoices/invoiceForm/headerProblem'
import { getPeriodBounds } from '@/utils/text/time'

/**
 * A valid company header; the cases replace a few fields. With headerType 2 it belongs to a
 * person, who needs no tax number.
 */
const header = {
  headerType: 1,
  invoiceCategory: 2,
  name: '禾舟文化',
  taxNumber: '9133',
  email: 'a@b.cn',
  address: '文三路188号',
} as InvoiceHeader

// The last part of the domain needs more than one letter: b.c fails and b.cn passes. A hyphen is
// accepted right after the @ but not in a later part.
test.each<[Partial<InvoiceHeader>, string]>([
  [{}, ''],
  [{ name: '' }, '请输入公司名称'],
  [{ taxNumber: '' }, '请输入纳税人识别号'],
  [{ headerType: 2, taxNumber: '' }, ''],
  [{ headerType: 2, name: '' }, '请输入抬头名称'],
  [{ email: '' }, '请输入电子邮箱'],
  [{ email: 'li.lei@my-firm.com.cn' }, ''],
  [{ email: 'a@b' }, '邮箱格式不正确'],
  [{ email: 'a@b.c' }, '邮箱格式不正确'],
  [{ email: 'a@b.my-firm.cn' }, '邮箱格式不正确'],
])('the header of an invoice with %j reports "%s"', (more, problem) =>
  expect(findInvoiceHeaderProblem({ ...header, ...more })?.text ?? '').toBe(problem),
)

test('an invoice shows a company with its tax number, and a person only with his name', () => {
  const invoice = { ...header, status: 0, invoiceType: 1, orderAmount: 0.3, updateTime: '' } as IssuedInvoice
  // Keeps just the labels, since the type of the header decides which rows exist and what they are
  // called.
  const labels = (headerType: number) =>
    [getIssuedInvoiceRows, getOptionalInvoiceRows].map(rows => rows({ ...invoice, headerType }).map(([label]) => label))
  const ends = ['发票类型', '开票金额', '电子邮箱', '时间']
  expect(labels(1)).toEqual([['开票状态', '抬头类型', '公司名称', '公司税号', '发票类别', ...ends], ['注册地址']])
  expect(labels(2)).toEqual([['开票状态', '抬头类型', '名称', ...ends], ['地址']])
})

// The last day follows the calendar, with 29 days in February 2024, and December must not run into
// the next year.
test.each([
  ['2023-02', '2023-02-01 00:00:00', '2023-02-28 23:59:59'],
  ['2024-02', '2024-02-01 00:00:00', '2024-02-29 23:59:59'],
  ['2023-12', '2023-12-01 00:00:00', '2023-12-31 23:59:59'],
  ['2023-12-05', '2023-12-05 00:00:00', '2023-12-05 23:59:59'],
])('the span %s lasts from %s to %s', (span, startTime, endTime) =>
  expect(getPeriodBounds(span)).toEqual({ startTime, endTime }),
)
