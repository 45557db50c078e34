import type { Page } from '@playwright/test'

// What journeys do on every screen. Pages below stay in the document: what is meant is what one sees.

/** A button by its words. */
export const button = (page: Page, text: string | RegExp) =>
  page.locator('uni-button', { hasText: text }).locator('visible=true').last()

/** A text that stands there as it is. */
export const seen = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: true }).locator('visible=true').last()

/** An input by its hint. */
export const field = (page: Page, hint: string) => page.locator('uni-input', { hasText: hint }).locator('input')

/** The arrow in the bar. */
export const back = (page: Page) => page.locator('.i-lucide-chevron-left').locator('visible=true').first().click()

/** What the payment's own window offers. */
export const cashier = (page: Page, text: string) =>
  page.getByRole('dialog').getByRole('button', { name: text }).click()

/** The checkout has its price: who taps before that orders nothing. */
export const priced = (page: Page) =>
  page
    .locator('uni-view', { hasText: /^应付￥\d/ })
    .last()
    .waitFor()
