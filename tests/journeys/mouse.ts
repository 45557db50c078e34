import type { Locator, Page } from '@playwright/test'

/**
 * Drags with the mouse, from the middle of the first visible element.
 * @param hold how many ms the button is held before the mouse moves
 */
export async function dragWithMouse(page: Page, what: Locator, [right, down]: readonly [number, number], hold = 0) {
  const element = what.locator('visible=true').first()
  await element.click({ trial: true }) // waits until the element no longer moves
  const { x, y, width, height } = (await element.boundingBox())!
  const [left, top] = [x + width / 2, y + height / 2]
  await page.mouse.move(left, top)
  await page.mouse.down()
  await page.waitForTimeout(hold)
  await page.mouse.move(left + right, top + down, { steps: 8 })
  await page.mouse.up()
}
