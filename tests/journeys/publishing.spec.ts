import type { Page } from '@playwright/test'
import { type ProductPublishRequest, productSave, productsAdd, update } from '@/api/shop/product'
import { getWorkbenchInformMsg } from '@/api/team'
import { toUploadedFile } from '@/components/media/mediaItems'
import { toChosenCategory, createEmptyListing } from '@/areas/shop/products/productForm/listing'
import { listingToRequest } from '@/areas/shop/products/productForm/listingRecords'
import { storedFiles } from '../../sandbox/files'
import { approveProduct, listings } from '../../sandbox/shop/listings'
import { upload } from '../../sandbox/storage'
import { dragTile, videoFile, pickFromAlbum, createPictureFile } from './album'
import { createStaffMember, staff } from '../../sandbox/team/staff'
import { expect, startAs, test } from './fixture'
import { button, visibleText } from './screen'

const colours = ['red', 'green', 'gold', 'blue']
/**
 * Returns the colour of a stored picture, or the type of any other file. For the cover of a video it returns the type of the video, because
 * the address of the cover leads to the video file.
 */
const colourOrType = (src: string) => {
  const file = storedFiles.get(new URL(src).pathname.replace('/oss/', ''))
  return colours.find(colour => file?.bytes.includes(colour)) ?? file?.type
}
const signInAs = (page: Page, role: string) => page.evaluate(role => localStorage.setItem('token', role), role)

test('a seller publishes a service with a video, pictures and specifications, and a buyer sees exactly these', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_shop/publish/publish')
  await page.locator('#field-publishName input').fill('包装设计!')
  await expect(page.getByText('可输入纯汉字')).toBeVisible()
  await page.locator('#field-describe textarea').fill('三稿提案，七天交付')

  // The uploads end in another order than they began, and one fails. Meanwhile the seller removes one picture and moves another.
  const releaseUpload: Record<string, () => void> = {}
  const delayed = (name: string) => ({
    when: ({ file }: { file: { bytes: Buffer } }) => file.bytes.includes(name),
    after: new Promise<void>(done => (releaseUpload[name] = done)),
  })
  sandbox.next(upload, delayed('ftyp'), delayed('red'), delayed('green'), delayed('gold'), {
    ...delayed('blue'),
    http: 500,
  })
  await pickFromAlbum(page, '选择视频', [videoFile])
  await expect(page.getByText('视频上传中~')).toBeVisible()
  await pickFromAlbum(page, '', colours.map(createPictureFile))
  const tiles = page.locator('uni-movable-view')
  await expect(tiles).toHaveCount(5)
  await button(page, '发布').click()
  await expect(page.getByText('视频正在上传中，请稍等~')).toBeVisible()
  releaseUpload.blue!()
  await expect(page.getByText('上传失败: 服务异常')).toBeVisible()
  await expect(tiles).toHaveCount(4)
  await dragTile(page, tiles.nth(3), tiles.nth(1)) // moves the gold picture before the red one
  await tiles.nth(2).locator('.i-lucide-x').click() // removes the red picture
  releaseUpload.gold!()
  releaseUpload.red!()
  releaseUpload.green!()
  releaseUpload.ftyp!()

  await page.getByText('服务分类').click()
  await page.getByText('设计', { exact: true }).click()
  await page.getByText('包装', { exact: true }).click()
  await button(page, '确定').click()
  await page.getByText('交付方式').click()
  await page.getByText('包邮').click()
  await button(page, '确定').click()
  await page.getByText('商品规格').click()
  await page.getByText('添加标准规格值').click()
  await page.getByText('小号').click()
  await page.getByText('大号').click()
  await button(page, '完成').click()
  for (const [name, price] of [
    ['小号', '88'],
    ['大号', '128.5'],
  ] as const) {
    await page.locator('[id^="tab-"]', { hasText: name }).click()
    const fields = page.locator('[id^="field-v"] .grid input')
    await fields.nth(0).fill(price)
    await fields.nth(1).fill('9')
  }
  await button(page, '保存').click()
  await expect(page.getByText('总库存18')).toBeVisible()

  await page.getByText('预览', { exact: true }).click()
  await button(page, '预览规格').click()
  await page.getByText('大号').click()
  await expect(page.getByText('库存：9')).toBeVisible()
  await button(page, '关闭').click()
  await button(page, '返回').click()
  await button(page, '发布').click()
  await expect(page).toHaveURL(/myPublish\?index=1/)

  const [sent] = sandbox.sent<ProductPublishRequest>(productsAdd)
  expect(sent).toMatchObject({ categoryId: 121, productName: '包装设计', deliveryMethod: '2', freight: null })
  expect(sent!.images.map(({ src }) => colourOrType(src))).toEqual(['video/mp4', 'gold', 'green'])
  expect(colourOrType(sent!.video.src)).toBe('video/mp4')

  approveProduct(listings.rows[0]!.productId)
  await signInAs(page, 'buyer')
  await page.goto('about:blank') // Leaves the app, so that the next address starts the app anew.
  await page.goto('/#/pages_first_one/findServicesSecondaryPage/findServicesSecondaryPage')
  await page.getByText('包装设计', { exact: true }).click()
  await expect(page.getByText('三稿提案，七天交付')).toBeVisible()
  const pictures = page.locator('uni-image[class*="rounded-field"] img')
  expect(await pictures.evaluateAll(all => all.map(image => (image as HTMLImageElement).src))).toEqual(
    sent!.images.map(({ src }) => src),
  )
  await button(page, '立即购买').click()
  await page.getByText('大号').click()
  await expect(page.getByText('库存：9')).toBeVisible()
  await button(page, '立即购买').click()
  await expect(page.locator('uni-view', { hasText: /^应付/ }).last()).toContainText('128.50') // The seller pays the postage, so the price contains none.
})

test('a draft that is saved on leaving is continued as the same draft, and published once', async ({
  page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_shop/publish/publish')
  const text = page.locator('#field-describe textarea')
  await text.fill('先写一点')
  await page.reload() // a reload has the same effect as closing the app on a phone and starting it again
  await expect(text).toHaveValue('先写一点')
  await page.locator('.i-lucide-chevron-left').click()
  await page.getByText('保存草稿').click()
  await page.getByText('知道了').click()
  await expect(page).toHaveURL(/myPublish/)
  const [[id, draft] = []] = Object.entries(listings.drafts)
  expect(JSON.parse(draft!.productData)).toMatchObject({ typeId: '', detailedDescription: '先写一点' })

  await page.goto(`/#/pages_shop/publish/publish?draftId=${id}&back=true`)
  await expect(text).toHaveValue('先写一点')
  await page.locator('#field-publishName input').fill('公文写作')
  await page.getByText('存草稿').click()
  await expect(page).toHaveURL(/myPublish/)
  expect(sandbox.sent(productSave)).toMatchObject([{}, { id }])
  expect(Object.keys(listings.drafts)).toEqual([id])

  await page.goto(`/#/pages_shop/publish/publish?draftId=${id}`)
  await pickFromAlbum(page, '选择图片', [createPictureFile('red')])
  await page.getByText('服务分类').click()
  await page.getByText('其他服务').click()
  await button(page, '确定').click()
  await page.locator('#field-price input').fill('50')
  await button(page, '发布').click()
  await expect(page.getByText('已提交，审核通过后自动上架')).toBeVisible()
  await expect(page).toHaveURL(/myPublish\?index=1/)
  expect(sandbox.sent(productsAdd)).toMatchObject([{ draftsId: id, productName: '公文写作', deliveryMethod: '4' }])
  expect(listings.drafts).toEqual({})
})

test("a member changes only the title of a colleague's service: looking at the other fields changes none of them", async ({
  page,
  sandbox,
}) => {
  staff.members[301]!.push(createStaffMember({ userId: 1005, name: '欧阳若曦', position: '' }, 0))
  const request = listingToRequest({
    ...createEmptyListing(),
    publishName: '茶叶包装',
    describe: '三稿提案',
    uploadList: [toUploadedFile(`${sandbox.origin}/files/goods/box-sand.png`)],
    typeAndValuation: toChosenCategory({ id: 12, title: '设计' }, { id: 121, title: '包装', property: '1,2' }),
    delivery: { checkedId: 2, freight: '', way: '1', mailbox: '' },
    specification: {
      specifications: [{ specification: '尺寸', options: [{ value: '小号' }] }],
      skus: [{ price: 88, stockNum: 9, sku: null, properties: [{ name: '尺寸', value: '小号' }] }],
    },
    executor: { id: 1003, name: '' },
    executorShare: { checked: true, commissionIndex: 1, commissionAmount: '8', commissionPercentage: '' },
    promotion: { checked: true, commissionIndex: 2, commissionAmount: '', commissionPercentage: '5' },
  })
  listings.rows.push({ productId: 900, storeId: 301, userId: 1003, request, state: 'refused' })
  await startAs(page, 'partner')
  await page.goto('/#/pages_shop/publish/publish?editId=900')
  await page.getByText('服务分类').click()
  await page.getByText('法律', { exact: true }).click()
  await page.locator('.i-lucide-x').locator('visible=true').last().click()
  await page.getByText('商品规格').click()
  await button(page, '保存').evaluate((save: HTMLElement) => {
    save.click()
    save.click() // the first tap closes the page for specifications; the second tap must not close the publishing form below it
  })
  await expect(page.getByText('总库存9')).toBeVisible()
  await page.locator('#field-publishName input').fill('茶叶包装设计')
  await button(page, '保存修改').click()
  await expect(page).toHaveURL(/myPublish\?index=1/)
  const [sent] = sandbox.sent<ProductPublishRequest>(update)
  expect(sent).toMatchObject({
    ...JSON.parse(JSON.stringify(request)),
    productId: '900',
    productName: '茶叶包装设计',
    specifications: [{ specification: '尺寸', options: [{ value: '小号' }] }],
  })
})

test('photos from the camera are cropped, uploaded and shown in the form', async ({ page, edition, system }) => {
  test.skip(edition === 'phone', 'the phone of the tests uploads only its own files')
  await startAs(page, 'owner')
  await page.goto('/#/pages_shop/publish/publish')
  await page.getByText('+添加优质').click()
  await page.getByText('拍照并裁剪').click()
  if (system === 'android') await page.getByText('拍摄', { exact: true }).click()
  const photos = page.locator('uni-scroll-view .i-lucide-x').locator('visible=true')
  for (const count of [1, 2])
    await expect(async () => {
      if ((await photos.count()) < count) await page.locator('.border-4').click()
      await expect(photos).toHaveCount(count, { timeout: 1000 })
    }).toPass()
  await button(page, '下一步').click()
  await page.getByText('裁剪', { exact: true }).click()
  await page.getByText('16:9').click()
  await expect(page.getByText('图片加载中...')).toBeHidden()
  await button(page, '裁剪').click()
  await button(page, '完成').click()
  await expect(page.getByText('+添加更多')).toBeVisible()
  const tiles = page.locator('uni-movable-view uni-image').locator('visible=true')
  await expect(tiles).toHaveCount(2)
  const types = await tiles.evaluateAll(images =>
    Promise.all(images.map(async image => (await fetch(image.querySelector('img')!.src)).headers.get('content-type'))),
  )
  expect(types[0]).toBe('image/png') // The first picture is a PNG file, because the app has cropped it.
})

test('a user who goes back while pictures are being uploaded stays on the page below', async ({
  page,
  sandbox,
  edition,
}) => {
  test.skip(edition === 'phone', 'the phone of the tests uploads only its own files')
  await startAs(page, 'owner')
  const openPageUrl = '/pages_shop/publish/components/imageTailor'
  sandbox.next(getWorkbenchInformMsg, { code: 200, data: { records: [{ title: '去裁剪', content: '', openPageUrl }] } })
  await page.goto('/#/pages_potential_stores/msgDetail/msgDetail?labelId=601')
  await page.evaluate(() => localStorage.setItem('shopingImg', '[{"src":"/files/goods/box-sand.png"}]'))
  await page.getByText('去裁剪').click()
  const releaseUpload = sandbox.hold(upload)
  await button(page, '完成').click()
  await expect.poll(() => sandbox.sent(upload)).toHaveLength(1)
  await page.goBack()
  await visibleText(page, '确认').click()
  await expect(page.getByText('去裁剪')).toBeVisible()
  releaseUpload()
  await expect.poll(sandbox.quiet).toBe(true)
  await page.waitForTimeout(500)
  await expect(page).toHaveURL(/msgDetail/)
})
