import type { Page } from '@playwright/test'

/** One swipe over most of the screen, upwards or, with 1, downwards, so that it counts however slow the machine is. After `rest` ms the next work is there. */
export async function swipe(page: Page, way = -1, rest = 700) {
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 120, y }] : [] })
  await touch('touchStart', 420 - way * 270)
  for (let step = 1; step <= 9; step++) await touch('touchMove', 420 - way * 270 + way * step * 60)
  await touch('touchEnd')
  await page.waitForTimeout(rest)
}
