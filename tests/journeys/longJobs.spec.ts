import type { Page } from '@playwright/test'
import { finalExpansionResult } from '@/api/essays/expansion'
import { manuscriptPolishing } from '@/api/writing/briefcase'
import { verifyPremium } from '@/api/writing/document'
import { accountStore } from '../../sandbox/accounts'
import { backgroundJobs } from '../../sandbox/backgroundJobs'
import { expect, startAs, test } from './fixture'
import { logIn, restartAppAt } from './prepare'
import { button, tapBackArrow, visibleText } from './screen'

const HOME = '/#/pages_first_one/AllHomeIndex/AllHomeIndex'
const TEXT = '基层治理要有温度。我们要按照部属解决难题，把服务按其做到位。'

const tools = [
  {
    name: 'proofreading',
    route: '/#/pages_AIAid/textCheck/textCheck',
    async start(page: Page) {
      await page.locator('textarea').locator('visible=true').fill(TEXT)
      await button(page, '开始').click()
    },
    startButton: '开始',
    running: 'AI核校中',
    result: /^所有提示/,
    call: verifyPremium,
  },
  {
    name: 'polishing',
    route: '/#/pages_adhibition/AIBriefcase/AIBriefcase',
    open: (page: Page) => visibleText(page, '文稿辅助').click(),
    async start(page: Page) {
      await expect(visibleText(page, '办公厅')).toBeVisible()
      await page.locator('textarea').locator('visible=true').fill(TEXT)
      await button(page, '点击开始文稿润色').click()
      await visibleText(page, '开始润色').click()
    },
    startButton: '点击开始文稿润色',
    running: '文稿润色中',
    result: '下载',
    call: manuscriptPolishing,
  },
  {
    name: 'expanding an essay',
    route: '/#/pages_adhibition/essayModule/essayModule?nav_xz=2',
    async start(page: Page) {
      await page.locator('textarea').locator('visible=true').fill(TEXT)
      await button(page, '点击开始高分拓展').click()
      await visibleText(page, '开始拓展').click()
    },
    startButton: '点击开始高分拓展',
    running: '高分拓展中',
    result: '以实干托起群众的幸福',
    call: finalExpansionResult,
  },
]
for (const { name, route, open, start, startButton, running, result, call } of tools)
  test(`${name} goes on when its user leaves the page, starts the app anew or must log in again, and he pays once`, async ({
    page,
    sandbox,
    edition,
  }) => {
    test.slow()
    backgroundJobs.rounds = 1000
    const finishJobs = () => backgroundJobs.of.forEach(job => (job.rounds = 0))
    await startAs(page, 'buyer')
    await page.goto(HOME)
    await page.goto(route)
    await open?.(page)
    await start(page)
    if (name === 'expanding an essay') {
      await expect(visibleText(page, '高分拓展准备中')).toBeVisible()
      await expect.poll(() => backgroundJobs.of.size).toBe(1)
      finishJobs() // the platform has proofread the essay
    }
    const progress = visibleText(page, running)
    await expect(progress).toBeVisible()
    await expect.poll(() => sandbox.sent(call)).toHaveLength(1)

    await tapBackArrow(page)
    await expect(page).toHaveURL(/AllHomeIndex/)
    await page.goto(route)
    await open?.(page)
    await expect(progress).toBeVisible()
    if (edition === 'web') {
      await page.keyboard.press('Escape')
      await expect(page).toHaveURL(/AllHomeIndex/)
    }

    await restartAppAt(page, route)
    await open?.(page)
    await expect(progress).toBeVisible()
    accountStore.tokens.clear() // The platform has ended the login.
    await expect(progress).toBeHidden()
    await button(page, startButton).click()
    await logIn(page, 'buyer')
    await expect(progress).toBeVisible()
    finishJobs()
    await expect(page.getByText(result).locator('visible=true').first()).toBeVisible({ timeout: 20000 })
    expect(sandbox.sent(call)).toHaveLength(1)
  })
