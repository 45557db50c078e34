import { addAppUserSubscribe, addUsedLog } from '@/api/home/apps'
import { applicationPageData, libraryTextPage } from '@/api/library/texts'
import { createWorkComment } from '@/api/works/works'
import { buildURL } from '@/utils/pages/buildURL'
import { expect, startAs, test } from './fixture'
import { loseNextAnswer } from './prepare'

const apps = '/#/pages_first_one/AllHomeIndex/AllHomeIndex?index=1'

test('subscribing on the page of an application changes its row in the list, but only when the platform has accepted it', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto(apps)
  const row = page.locator('uni-view.rounded-card', { hasText: '拍照解题' }).filter({ hasText: '查看详情' })
  const subscribeButton = page.locator('uni-page:visible').getByText('订阅', { exact: true }).last()
  await expect(row.locator('uni-button')).toHaveText('订阅')

  for (const [code, after] of [
    [4001, '订阅'],
    [200, '取消订阅'],
  ] as const) {
    if (code !== 200) sandbox.next(addAppUserSubscribe, { code, message: '今天的名额已满' })
    await row.getByText('查看详情').click()
    await expect(page.getByText('综合评分：4')).toBeVisible()
    await subscribeButton.click()
    if (code === 200) await subscribeButton.click() // The second tap of a double tap must not cancel the subscription.
    await expect(page.getByText(code === 200 ? '订阅成功' : '今天的名额已满')).toBeVisible()
    await page.goBack()
    await expect(row.locator('uni-button')).toHaveText(after)
  }
  await row.locator('uni-button').click()
  await expect(row.locator('uni-button')).toHaveText('订阅')

  // The tab 订阅 lists the subscriptions. There, too, cancelling a subscription changes its row.
  await page.getByText('订阅', { exact: true }).first().click()
  const subscribedRow = page.locator('uni-view.rounded-card').filter({ hasText: '查看详情' }).first()
  await expect(subscribedRow.locator('uni-button')).toHaveText('取消订阅')
  await subscribedRow.getByText('查看详情').click()
  await subscribeButton.click()
  await expect(page.getByText('取消成功')).toBeVisible()
  await page.goBack()
  await expect(subscribedRow.locator('uni-button')).toHaveText('订阅')
})

test('a tap on 大家都在用 at the top opens that application and records one use', async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto(apps)
  await expect(page.getByText('拍照解题')).toHaveCount(2)
  await page.getByText('大家都在用').click()
  await expect(page.getByText('历史记录').locator('visible=true').first()).toBeVisible()
  await expect(page).toHaveURL(/photoAnswer/)
  expect(sandbox.sent(addUsedLog)).toEqual([{ target: 1, type: 17 }])
})

test("an application's own page receives the user's login, the page of a pasted link doesn't, and a script is not opened as a page", async ({
  page,
  sandbox,
  system,
}) => {
  await startAs(page, 'buyer')
  await page.goto(apps)
  await page.getByText('AI写作助手').click()
  // On Android a notice says first that an AI makes the content.
  if (system === 'android') await page.getByText('确定', { exact: true }).click()
  const frame = page.locator('iframe')
  await expect(frame).toHaveAttribute('src', `${sandbox.origin}/office/markdown?token=buyer&app=1&uid=1002`)
  expect(sandbox.sent(addUsedLog)).toEqual([{ target: 2, type: 17 }])

  for (const [webUrl, src] of [
    ['https://elsewhere.example/x', 'https://elsewhere.example/x?token=&app=1'],
    [`${sandbox.origin}/oss/uploads/x.html`, `${sandbox.origin}/oss/uploads/x.html?token=&app=1`],
    ['javascript://x/%0aalert(1)', undefined],
  ] as const) {
    await page.goto('about:blank')
    await page.goto(`/#/pages_AIAid/webView/webView?webUrl=${encodeURIComponent(webUrl)}`)
    if (src) await expect(frame).toHaveAttribute('src', src)
    else await expect(page.getByText('无法打开此链接')).toBeVisible()
  }
})

test("above the page of another site stands its host, whatever title the link gives it; the platform's own pages show their titles", async ({
  page,
}) => {
  await startAs(page, 'buyer')
  const title = '安全中心'
  for (const [viewer, query, bar] of [
    ['/pages_adhibition/agreement/agreement', { url: 'https://other.example/login' }, 'other.example'],
    [
      '/pages_secondary/agreement/agreement',
      { url: 'https://platform.example.a.very.long.other.example' },
      '…y.long.other.example',
    ],
    ['/pages_card/myCard/cardDetail/webview', { src: 'https://platform.example@other.example/' }, 'other.example'],
    ['/pages_AIAid/webView/webView', { webUrl: 'https://other.example' }, 'other.example'],
    ['/pages_AIAid/webView/webView', { webUrl: '/office/toolHome' }, title],
    ['/pages_secondary/agreement/agreement', { url: '/office/userAgreement' }, title],
    ['/pages_card/myCard/cardDetail/webview', { src: '/files/universe/index.html' }, title],
  ] as const) {
    await page.goto('about:blank')
    await page.goto(`/#${buildURL(viewer, { ...query, title })}`)
    await expect(page.locator('uni-page-head')).toContainText(bar)
    if (bar !== title) await expect(page.locator('uni-page-head')).not.toContainText(title)
  }
})

test('choosing a category shows only its packages, until the user taps on another tab; the texts of a package can be sorted', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/application/application?isPage=true&index=1')
  await expect(page.getByText(/每日更新，今日\d+篇/)).toBeVisible()
  await page.locator('.i-lucide-layout-grid').last().click()
  await page.getByText('劳动法', { exact: true }).click()
  await expect(page.getByText('当前选择：劳动法')).toBeVisible()
  await expect(page.getByText('劳动合同', { exact: true })).toBeVisible()
  await expect(page.getByText('民法典分编')).toBeHidden()

  await page.getByText('法律法规', { exact: true }).first().click()
  await expect(page.getByText(/每日更新，今日\d+篇/)).toBeVisible()
  expect(sandbox.sent<{ labelId: string }>(applicationPageData).map(({ labelId }) => labelId)).toEqual([
    'ZLdangnfg00001',
    'WKfalfg00001-1',
    'WKfalfg00001',
  ])

  await page.getByText('民法典分编').click()
  for (const key of ['时间', '热度', '时间']) await page.getByText(key, { exact: true }).click()
  await expect
    .poll(() =>
      sandbox.sent<{ field: string; sort: string }>(libraryTextPage).map(({ field, sort }) => `${field} ${sort}`),
    )
    .toEqual(['time_sort DESC', 'time_sort ASC', 'hot DESC', 'time_sort ASC'])
})

test('a user must open an application before he can comment on it', async ({ page }) => {
  await startAs(page, 'buyer')
  await page.goto('/#/pages_first_one/application/appDetails?id=1')
  await page.getByText('评论(3)').click()
  await page.getByText('写评论').click()
  await expect(page.getByText('抱歉，发表评论前需先体验应用')).toBeVisible()
  await page.getByText('立即使用').last().click()
  await expect(page).toHaveURL(/photoAnswer/)
  await page.goBack()

  await page.getByText('写评论').first().click()
  const publish = page.locator('uni-button', { hasText: '发布' })
  await publish.click()
  await expect(page.getByText('请先输入评论！')).toBeVisible()
  await page.locator('textarea').fill('讲得<b>清楚</b>')
  await page.locator('.i-solid-star').nth(-2).click() // Taps the fourth of five stars.
  await loseNextAnswer(page, createWorkComment)
  await publish.click()
  // The app reports a network error, although the platform has stored the comment: only the answer was lost.
  await expect(page.getByText('网络').last()).toBeVisible()
  await expect(page.getByText('讲得<b>清楚</b>').first()).toBeVisible() // HTML in a comment is shown as text.
  await expect(page.getByText('评论(4)')).toBeVisible()
  await expect(page.getByText('推荐(2)', { exact: true })).toBeVisible()
})
