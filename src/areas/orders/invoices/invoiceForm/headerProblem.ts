import { InvoiceHeaderType, type InvoiceHeader } from '@/api/orders/order'
import { fieldProblem } from '@/utils/pages/useFormCheck'

const MAIL = /^[\w.-]+@[\w-]+(\.\w{2,})+$/

/** Returns the first mistake in the header of an invoice. The user must correct it before he can request the invoice. */
export function findInvoiceHeaderProblem({ headerType, name, taxNumber, email }: InvoiceHeader) {
  const company = headerType === InvoiceHeaderType.company
  if (!name) return fieldProblem('name', company ? '请输入公司名称' : '请输入抬头名称')
  if (company && !taxNumber) return fieldProblem('taxNumber', '请输入纳税人识别号')
  if (!email) return fieldProblem('email', '请输入电子邮箱')
  if (!MAIL.test(email)) return fieldProblem('email', '邮箱格式不正确')
}
