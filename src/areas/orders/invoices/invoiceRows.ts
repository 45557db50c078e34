import type { InvoiceApplication } from '@/api/orders/invoices'
import { InvoiceHeaderType, type IssuedInvoice } from '@/api/orders/order'
import { formatRowTime } from '@/utils/text/time'

/** A row on the page of an invoice. With `amount`, the value is an amount in yuan. */
export type InvoiceRow = [label: string, value?: string | number, amount?: true]

/** The rows that describe an application for an invoice. */
export const getInvoiceApplicationRows = (application: InvoiceApplication): InvoiceRow[] => [
  ['开票状态', ['申请中', '已开票'][application.status]],
  ['抬头类型', application.headerType === InvoiceHeaderType.company ? '企业单位' : '个人/非企业单位'],
  ['发票抬头', application.name],
  ...(application.headerType === InvoiceHeaderType.company ? [['税号', application.taxNumber] as InvoiceRow] : []),
  ['提交时间', formatRowTime(application.applyTime)],
]

/** The rows that describe an issued invoice. */
export const getIssuedInvoiceRows = (invoice: IssuedInvoice): InvoiceRow[] => [
  ['开票状态', ['开票中', '已开票'][invoice.status]],
  ['抬头类型', ['企业单位', '个人'][invoice.headerType - 1]],
  ...(invoice.headerType === InvoiceHeaderType.company
    ? ([
        ['公司名称', invoice.name],
        ['公司税号', invoice.taxNumber],
        ['发票类别', ['增值税普票', '增值税专票'][invoice.invoiceCategory - 1]],
      ] as InvoiceRow[])
    : ([['名称', invoice.name]] as InvoiceRow[])),
  ['发票类型', ['图片', 'PDF'][invoice.invoiceType]],
  ['开票金额', invoice.orderAmount || 0, true],
  ['电子邮箱', invoice.email],
  ['时间', formatRowTime(invoice.updateTime)],
]

/** The rows for the optional fields of an invoice, without the empty ones. */
export function getOptionalInvoiceRows({
  headerType,
  address,
  phone,
  depositBank,
  bankAccount,
  remark,
}: IssuedInvoice) {
  const company = headerType === InvoiceHeaderType.company
  const rows: InvoiceRow[] = [
    [company ? '注册地址' : '地址', address],
    [company ? '注册电话' : '电话', phone],
    ['开户银行', depositBank],
    ['银行账号', bankAccount],
    ['备注', remark],
  ]
  return rows.filter(([, value]) => value)
}
