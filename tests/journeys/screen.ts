import type { Page } from '@playwright/test'

// Functions that find the elements of a screen for the browser tests. The pages below the current one stay in the document, so most of
// these functions return only visible elements.

/** Finds the visible button that contains this text. When pages lie above each other, the button of the top page is found. */
export const button = (page: Page, text: string | RegExp) =>
  page.locator('uni-button', { hasText: text }).locator('visible=true').last()

/** Finds the visible element whose text is exactly `text`. */
export const visibleText = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: true }).locator('visible=true').last()

/** Finds the input field whose placeholder is `hint`. */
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
