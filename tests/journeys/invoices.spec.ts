import { button } from './screen'
import type { Page } from '@playwright/test'
import { type InvoiceApplyRequest, userApplyForInvoicing } from '@/api/orders/order'
import { getCommissionManagement } from '@/api/partners/commissions'
import { invoices, issueInvoice } from '../../sandbox/orders/invoices'
import { orderData } from '../../sandbox/orders/orders'
import { expect, startAs, test } from './fixture'

const visible = (page: Page, text: string) => page.getByText(text).locator('visible=true').last()

test('two orders are invoiced together and once, with the name and the tax number of the same company', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  const [first, second] = orderData.orders.filter(
    ({ userId, storeId, orderStatus, ...order }) =>
      userId === 1002 && storeId === 301 && [220, 230].includes(orderStatus) && !('invoiceStatus' in order),
  )
  Object.assign(first!, { payPrice: 0.1 })
  Object.assign(second!, { payPrice: 0.2 })
  await page.goto(`/#/pages_invoice/invoiceListPage/invoiceListPage?orderId=${first!.orderId}`)
  await expect(page.getByText('1项订单，共0.10元')).toBeVisible()
  const { productTitle } = second!.orderDetail[0]!
  await page.locator('.rounded-card', { hasText: productTitle }).locator('.i-lucide-circle').first().click()
  await visible(page, '开票记录').click()
  await expect(page).toHaveURL(/invoiceHistoryPage/)
  await page.goBack()
  await expect(page.getByText('2项订单，共0.30元')).toBeVisible()
  await button(page, '下一步').click()

  const name = page.locator('input').locator('visible=true').first()
  await name.fill('禾舟')
  await visible(page, '杭州禾舟文化创意有限公司').click()
  await expect(page.locator('input').locator('visible=true').nth(1)).toHaveValue('91330106MA2KE7R41X')
  // Another name means another company. So the tax number is cleared, also before the user picks the company.
  await name.fill('砚秋')
  await expect(page.locator('input').locator('visible=true').nth(1)).toHaveValue('')
  await visible(page, '南京砚秋文化发展有限公司').click() // The register of companies has no tax number for this company.
  await page.locator('input').locator('visible=true').last().fill('a@b.cn')
  await button(page, '提交').click()
  await expect(page.getByText('请输入纳税人识别号')).toBeVisible()
  await page.locator('input').locator('visible=true').nth(1).fill('91320100TEST')
  await button(page, '提交').click()
  await button(page, '确认提交').click()
  await expect(visible(page, '您的发票正在开出，请注意查收')).toBeVisible()
  expect(sandbox.sent<InvoiceApplyRequest>(userApplyForInvoicing)).toMatchObject([
    { name: '南京砚秋文化发展有限公司', taxNumber: '91320100TEST', address: '', orderAmount: 0.3 },
  ])

  await page.goBack() // Going back skips the form.
  await expect(page.getByText('0项订单，共0.00元')).toBeVisible()
  await page.getByText('开票记录').locator('visible=true').first().click()
  await visible(page, '申请中').click()
  await expect(visible(page, '2个')).toBeVisible()
  issueInvoice(invoices.applications[0]!.id, 'pdf')
  await page.goBack()
  await visible(page, '0.30元').click()
  await expect(button(page, '查看发票')).toBeVisible()
})

test('the wallet shows the commissions of the chosen month, and all of them again after the user has looked at his red packets', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_invoice/myWallet/myWallet')
  await page.getByText('佣金明细').click()
  await page.getByText('日期选择').click()
  await visible(page, '完成').click()
  await expect.poll(() => sandbox.sent(getCommissionManagement).at(-1)).toHaveProperty('startTime')
  await page.getByText('红包明细').click()
  await page.getByText('佣金明细').click()
  await expect(page.getByText('日期选择')).toBeVisible()
  await expect.poll(() => sandbox.sent(getCommissionManagement).at(-1)).not.toHaveProperty('startTime')
})
