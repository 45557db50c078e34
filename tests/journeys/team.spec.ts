import { button, visibleText, tapBackArrow } from './screen'
import type { Page } from '@playwright/test'
import {
  addCatalogue,
  addOrUpdateGroupTeam,
  listStoreGroup,
  openFile,
  saveOrUpdateGroup,
  selectPermissionsByDiskId,
  setGroupLeader,
} from '@/api/team'
import { staff } from '../../sandbox/team/staff'
import { shopDisk, diskUpload } from '../../sandbox/team/shopFiles'
import { teams } from '../../sandbox/team/team'
import { expect, startAs, test } from './fixture'
import { switchUser } from './friend'

/** Taps 完成 in the open picker and waits until the picker has closed. */
async function closePicker(page: Page) {
  await page.locator('.wd-popup uni-button', { hasText: '完成' }).locator('visible=true').click()
  await expect(page.locator('.wd-popup').locator('visible=true')).toHaveCount(0)
}

test("changing a department keeps its leader, and moving a member to another department keeps the member's position", async ({
  page,
  sandbox,
}) => {
  staff.members[301]![4]!.positionName = '档案管理员' // this position is on the second page of the list
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/adminSettings/adminSettings?index=5')
  await visibleText(page, '市场部(21)').click()
  await expect(visibleText(page, '王承宇')).toBeVisible()
  const search = page.locator('input').locator('visible=true')
  await search.fill('没有这个人')
  await search.press('Enter')
  await expect(visibleText(page, '暂无人员')).toBeVisible()
  await visibleText(page, '部门设置').click()
  await visibleText(page, '王承宇').click()
  await closePicker(page)
  await page.locator('.form input').locator('visible=true').fill('市场运营部')
  await button(page, '完成').dblclick()
  await visibleText(page, '市场运营部(21)').click()
  expect(sandbox.sent(saveOrUpdateGroup)).toEqual([{ groupLeader: 1303, groupName: '市场运营部', pid: '0', id: '3' }])

  await visibleText(page, '吕青岚').scrollIntoViewIfNeeded()
  await expect(visibleText(page, '王承宇')).toHaveCount(1)
  await visibleText(page, '孙若溪').click()
  await visibleText(page, '档案管理员').click()
  await expect(visibleText(page, '律师助理')).toBeVisible()
  await closePicker(page)
  await visibleText(page, '市场运营部').click()
  await page.locator('.wd-popup .min-h-11', { hasText: '非诉讼部' }).locator('.i-lucide-circle').click()
  await closePicker(page)
  await button(page, '完成').click()
  await expect(visibleText(page, '孙若溪')).toHaveCount(0)
  expect(sandbox.sent(addOrUpdateGroupTeam)).toMatchObject([{ groupId: 2, positionId: 21, userId: 1305 }])
  await tapBackArrow(page)

  await visibleText(page, '非诉讼部(2)').click()
  await visibleText(page, '未设置主管').click()
  await visibleText(page, '诉讼部(7)').click()
  await visibleText(page, '陈嘉树').click()
  await expect(visibleText(page, '该成员是另一部门主管，暂不可以选择')).toBeVisible()
  await visibleText(page, '全部').click()
  await visibleText(page, '赵清越').click()
  sandbox.next(setGroupLeader, { code: 4001, message: '系统繁忙' })
  await button(page, '完成').click()
  await expect(visibleText(page, '系统繁忙')).toBeVisible()
  const releaseAnswer = sandbox.hold(listStoreGroup)
  await button(page, '完成').click()
  await expect(visibleText(page, '设置成功')).toBeVisible()
  expect(teams.of[301]!.departments.find(({ id }) => id === 2)).toMatchObject({ leader: '1304' })
  await visibleText(page, '部门设置').click()
  releaseAnswer()
  await expect(visibleText(page, '赵清越')).toBeVisible() // Wait until the leader is shown. Otherwise saving the department would remove him.
  const remove = async () => {
    await button(page, '删除部门').click()
    await visibleText(page, '确认').click()
  }
  await remove()
  await expect(visibleText(page, '该部门还有成员，请先移除成员')).toBeVisible()
  teams.of[301]!.memberships = teams.of[301]!.memberships.filter(({ groupId }) => groupId !== 2)
  await remove()
  await expect(visibleText(page, '市场运营部(20)')).toBeVisible()
  await expect(page.getByText('非诉讼部')).toHaveCount(0)
})

test('the files of one department stay invisible to members of the others, also after the folder was renamed', async ({
  page,
  sandbox,
}) => {
  const menuOf = (name: string) =>
    page.locator('.gap-3', { hasText: name }).locator('.i-lucide-ellipsis-vertical').locator('visible=true').first()
  const rights = shopDisk.entries.find(({ diskId }) => diskId === 8002)!.rights!
  await startAs(page, 'owner')
  await page.goto('/#/pages_potential_stores/document/document?parentId=0')
  sandbox.next(selectPermissionsByDiskId, { code: 4001, message: '权限加载失败' })
  await menuOf('诉讼案卷').click()
  await visibleText(page, '编辑').click()
  await expect(visibleText(page, '权限加载失败')).toBeVisible()
  await expect(visibleText(page, '修改目录')).toHaveCount(0)
  await menuOf('诉讼案卷').click()
  await visibleText(page, '编辑').click()
  await page.locator('.wd-popup input').locator('visible=true').fill('诉讼案卷2026')
  await button(page, '确定').dblclick()
  await visibleText(page, '诉讼案卷2026').click()
  expect(sandbox.sent(addCatalogue)).toEqual([
    { filename: '诉讼案卷2026', parentId: '0', id: 8002, userPermissionList: rights },
  ])

  page.on('filechooser', chooser =>
    chooser.setFiles(
      ['一.png', '二.png', '三.png'].map(name => ({ name, mimeType: 'image/png', buffer: Buffer.from(name) })),
    ),
  )
  sandbox.next(diskUpload, { code: 4001, message: '文件名不合规' })
  await page.locator('.i-lucide-plus').locator('visible=true').click()
  await visibleText(page, '照片').click()
  await visibleText(page, '从相册选择').click()
  await expect(visibleText(page, '1个文件上传失败: 文件名不合规')).toBeVisible()
  const uploadedFiles = shopDisk.entries.slice(-2)
  expect(uploadedFiles.map(({ parentId }) => String(parentId))).toEqual(['8002', '8002'])
  for (const { filename } of uploadedFiles) await expect(visibleText(page, filename)).toBeVisible()

  await switchUser(page, 'member')
  await page.goto('/#/pages_potential_stores/document/document?parentId=0')
  await expect(visibleText(page, '公司制度')).toBeVisible()
  await expect(page.getByText('诉讼案卷')).toHaveCount(0)
  await expect(page.locator('.i-lucide-plus')).toHaveCount(0)
  await page.goto('about:blank')
  await page.goto('/#/pages_potential_stores/document/document?parentId=8002')
  await expect(visibleText(page, '加载失败')).toBeVisible()
  expect(sandbox.sent(openFile)).toHaveLength(0)
})
