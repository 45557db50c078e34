import type { MessageSocketFrame } from '@/services/messages/messageSocket'
import { orderOf, moveOrderToState } from '../../sandbox/orders/orders'
import { runStaffDuties } from '../../sandbox/staff'
import { expect, startAs, test } from './fixture'
import { restartAppAt } from './prepare'
import { visibleText } from './screen'

const HOME = '/#/pages_first_one/AllHomeIndex/AllHomeIndex'
const chat = (id: number, more: MessageSocketFrame = {}): MessageSocketFrame => ({
  id,
  classType: 0,
  contentType: 1,
  content: `第${id}条`,
  userName: '周慕云',
  sender: 1003,
  receiver: 1002,
  msgListId: 77,
  img: '',
  ...more,
})

test.beforeEach(async ({ page, sandbox }) => {
  await startAs(page, 'buyer')
  await page.goto(HOME)
  await expect.poll(() => sandbox.socketsOf(1002)).toContain('messages')
})

test('new chat messages show as a banner: a tap on it lists them if there are several, and a tap on one opens its chat', async ({
  page,
  sandbox,
}) => {
  sandbox.push(1002, chat(0, { sender: 1002, content: '自己的话' }))
  sandbox.push(1002, { id: 9, classType: 1, userId: 1002, title: '订单通知', content: 'no JSON' })
  await expect(page.getByText('订单通知').first()).toBeVisible()
  for (const id of [1, 2, 3]) sandbox.push(1002, chat(id))
  await page.getByText('第3条').first().click()
  await expect(page.getByText('通知中心')).toBeVisible()
  await expect(page.getByText(/第\d条/)).toHaveText(['第3条', '第2条', '第1条'])
  await expect(page.getByText('自己的话')).toHaveCount(0)

  await page.getByText('第2条').click()
  await expect(page).toHaveURL(/msgdialogue\?listId=77$/)
  expect(JSON.parse(await page.evaluate(() => localStorage.getItem('vals')!))).toMatchObject({
    userId: 1003,
    userName: '周慕云',
    id: 77,
  })
})

test('the number of unread messages also shows when the app starts on a business card', async ({ page }) => {
  await restartAppAt(page, '/#/pages_card/myCard/cardDetail/index')
  const icon = page.locator('.tap', { has: page.locator('.i-lucide-message-circle') }).locator('visible=true')
  await expect(icon.first()).toHaveText(/^[1-9]/)
})

test('an open order shows its new state when the seller delivers, and no banner covers the page of messages', async ({
  page,
}) => {
  await page.goto('/#/pages_invoice/orderDetail/orderDetail?orderId=9002')
  await expect(visibleText(page, '待发货')).toBeVisible()
  moveOrderToState(210)(orderOf(9002)!)
  await expect(visibleText(page, '商家已交付，请确认')).toBeVisible()
  await expect(visibleText(page, '待收货')).toBeVisible()
  await page.goto('/#/pages_AIAid/centerMessage/centerMessage')
  await expect(visibleText(page, '全部已读')).toBeVisible()
  await expect(visibleText(page, '商家已交付，请确认')).toHaveCount(0)
  await page.goBack()
  await expect(visibleText(page, '待收货')).toBeVisible()
  await expect(page.locator('.z-200')).toHaveCount(0)
})

test("a product that waits for approval leaves the list as soon as the platform's notice about it arrives", async ({
  other: page,
  sandbox,
}) => {
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/myPublish/myPublish?index=1')
  await expect(visibleText(page, '跨境电商合规咨询')).toBeVisible()
  await expect.poll(() => sandbox.socketsOf(1003)).toContain('messages')
  runStaffDuties()
  await expect(visibleText(page, '跨境电商合规咨询')).toHaveCount(0)
})

test('after a lost connection the app connects again by itself and receives new messages', async ({
  page,
  sandbox,
}) => {
  sandbox.dropSockets()
  await expect.poll(() => sandbox.socketsOf(1002)).toEqual([])
  await expect.poll(() => sandbox.socketsOf(1002)).toEqual(['calls', 'messages'])
  sandbox.push(1002, chat(5))
  await expect(page.getByText('第5条').first()).toBeVisible()
})
