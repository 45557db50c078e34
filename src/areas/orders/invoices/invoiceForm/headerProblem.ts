import type { InvoiceHeader } from '@/api/order'

const MAIL = /^[\w.-]+@[\w-]+(\.\w{2,})+$/

/** The first thing that keeps an application from being filed, in words; empty when there is none. */
export function headerProblem({ headerType, name, taxNumber, email }: InvoiceHeader) {
  const company = headerType === 1
  if (!name) return company ? '请输入公司名称' : '请输入抬头名称'
  if (company && !taxNumber) return '请输入纳税人识别号'
  if (!email) return '请输入电子邮箱'
  return MAIL.test(email) ? '' : '邮箱格式不正确'
}
