import type { Page } from '@playwright/test'

/**
 * Swipes over most of the screen, so that the swipe also counts on a slow machine.
 * @param direction -1 swipes upwards, to the next work, 1 downwards
 * @param pause ms to wait afterwards, until the next work is on the screen
 */
export async function swipe(page: Page, direction = -1, pause = 700) {
  const devTools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    devTools.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 120, y }] : [] })
  await touch('touchStart', 420 - direction * 270)
  for (let step = 1; step <= 9; step++) await touch('touchMove', 420 - direction * 270 + direction * step * 60)
  await touch('touchEnd')
  await page.waitForTimeout(pause)
}
