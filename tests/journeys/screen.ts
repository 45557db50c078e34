import type { Page } from '@playwright/test'

// Elements that journeys need on every screen. The pages below the current one stay in the document, so most of these functions return only
// visible elements.

/** The visible button that contains this text. On a page above others, it is the button of the upper page. */
export const button = (page: Page, text: string | RegExp) =>
  page.locator('uni-button', { hasText: text }).locator('visible=true').last()

/** The visible element whose whole text is this one. */
export const visibleText = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: true }).locator('visible=true').last()

/** The input with this placeholder. */
export const field = (page: Page, hint: string) => page.locator('uni-input', { hasText: hint }).locator('input')

/** Taps the arrow in the bar, which goes back to the page below. */
export const tapBackArrow = (page: Page) =>
  page.locator('.i-lucide-chevron-left').locator('visible=true').first().click()

/** Taps a button of the payment window, such as 确认支付. */
export const tapPaymentButton = (page: Page, text: string) =>
  page.getByRole('dialog').getByRole('button', { name: text }).click()

/** Waits until the checkout shows its price: before that, tapping 提交订单 orders nothing. */
export const waitForPrice = (page: Page) =>
  page
    .locator('uni-view', { hasText: /^应付￥\d/ })
    .last()
    .waitFor()
