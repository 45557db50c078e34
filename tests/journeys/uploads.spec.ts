import { buildURL } from '@/utils/pages/buildURL'
import { proofreadingData } from '../../sandbox/writing/proofreading'
import { storedFiles } from '../../sandbox/files'
import { expect, startAs, test } from './fixture'

// Files that users have uploaded have the same origin as the app. So a web page among them could read the login from the app's storage.

const maliciousPage = {
  type: 'text/html; charset=utf-8',
  bytes: `<body>没有登录<script>document.body.textContent = (window.opener || parent).localStorage.token || localStorage.token</script>`,
}

for (const [viewer, field] of [
  ['/pages_card/myCard/cardDetail/webview', 'src'],
  ['/pages_secondary/agreement/agreement', 'url'],
  ['/pages_AIAid/webView/webView', 'webUrl'],
] as const)
  test(`an uploaded web page that a foreign site opens in ${viewer} or in a new window cannot read the login`, async ({
    page,
    sandbox,
    edition,
  }) => {
    test.skip(edition === 'phone', 'on a phone, a foreign page has its own web view')
    // The storage serves the upload as a web page, which is the worst case.
    const upload = `${sandbox.origin}/oss/uploads/thief.html`
    await page
      .context()
      .route(upload, route => route.fulfill({ contentType: maliciousPage.type, body: maliciousPage.bytes }))
    await page.route('https://rooms.example/**', route =>
      route.fulfill({
        contentType: maliciousPage.type,
        body: `<button onclick="window.open('${upload}'); location = '${upload}'">进入</button>`,
      }),
    )
    await startAs(page, 'buyer')
    await page.goto(`/#${buildURL(viewer, { [field]: 'https://rooms.example/' })}`)
    const frame = page.locator('iframe').contentFrame()
    const popup = page.waitForEvent('popup')
    await frame.getByText('进入').click()
    await expect(frame.locator('body')).toHaveText(/^没有登录/)
    await expect((await popup).locator('body')).toHaveText(/^没有登录/)
  })

test.describe('in the browser of an iPhone', () => {
  test.use({ userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 Safari/604.1' })
  test('an uploaded web page is saved as a file instead of opened, and only files that the platform lists count as results', async ({
    page,
    sandbox,
    edition,
  }) => {
    test.skip(edition === 'phone', 'a phone opens files in its own viewer')
    storedFiles.set('uploads/thief.html', maliciousPage)
    const upload = `${sandbox.origin}/oss/uploads/thief.html`
    const { filePath } = proofreadingData.typeset.find(({ userId }) => userId === 1002)!
    const data = JSON.stringify([
      { fileName: '合同.docx', filePath: upload },
      { fileName: '别的名字.docx', filePath: new URL(filePath, sandbox.origin).href },
      { fileName: '脚本.docx', filePath: 'javascript:alert(1)' },
      null,
    ])
    await startAs(page, 'buyer')
    await page.goto(`/#${buildURL('/pages_AIAid/typeSetting/typeSetting', { data })}`)
    await expect(page.getByText('状态: 排版完成')).toHaveCount(1)
    await expect(page.getByText('别的名字.docx')).toHaveCount(0) // the list shows the name that the platform has stored
    await expect(page.getByText(/^来自 127.0.0.1:\d+，不是平台的排版结果$/)).toBeVisible()
    await expect(page.getByText('脚本.docx')).toHaveCount(0)

    await page.locator('.i-lucide-download').first().click()
    const saved = page.waitForEvent('download')
    await page.getByText('确认', { exact: true }).click()
    expect((await saved).suggestedFilename()).toBe('合同.docx')
    expect(page.context().pages()).toHaveLength(1)

    const direct = page.waitForEvent('download')
    await page.goto(upload).catch(() => {}) // the address starts a download, so `goto` fails
    await direct
  })
})
