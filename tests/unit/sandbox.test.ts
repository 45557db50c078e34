import { once } from 'node:events'
import { connect } from 'node:net'
import { expect, test } from 'vitest'
import { userInfoUpd, yxAttentionDetail } from '@/api/account/user'
import { getAllBrowsingHistory, getCollectionList } from '@/api/library/kept'
import { getCollectList } from '@/api/library/saved'
import { messagePageList } from '@/api/messages/message'
import { detail } from '@/api/shop/product'
import { commonWorkDataSave } from '@/api/studio/wordArt'
import { searchWork } from '@/api/works/plaza'
import { addCollect, addLike, createWorkComment, getWorkCommentByTargetId, smAddOrCancel } from '@/api/works/works'
import { objects } from '../../sandbox/files'
import { startSandbox } from '../../sandbox/server'

test('a browser that leaves in the middle of a request leaves the others their sandbox', async () => {
  const sandbox = await startSandbox()
  const { port } = new URL(sandbox.origin)
  const pause = () => new Promise(resolve => setTimeout(resolve, 50))
  for (const [request, wait] of [
    ['POST /oauth/token HTTP/1.1\r\nHost: sandbox\r\nContent-Length: 100\r\n\r\nhalf', pause],
    ['GET /yxvbapi/user/yxUserInfo HTTP/1.1\r\nHost: sandbox\r\n\r\n', () => {}],
  ] as const) {
    const browser = connect(Number(port), '127.0.0.1')
    await new Promise<void>(sent => browser.write(request, () => sent()))
    await wait()
    browser.destroy()
    await once(browser, 'close')
    await pause()
  }

  expect((await fetch(`${sandbox.origin}/no/such/call`)).status).toBe(404)
  expect([...sandbox.missing]).toEqual(['GET /no/such/call'])
  sandbox.stop()
})

test("what somebody has uploaded is saved, never opened; the platform's own pages open", async () => {
  const sandbox = await startSandbox()
  objects.set('page.html', { type: 'text/html', bytes: '<script>1</script>' })
  const saved = async (path: string) => (await fetch(sandbox.origin + path)).headers.get('content-disposition')
  expect([await saved('/oss/page.html'), await saved('/files/universe/index.html?id=3101')]).toEqual([
    'attachment',
    null,
  ])
  objects.delete('page.html')
  sandbox.stop()
})

test('what one does on one screen shows on the others, under one name, and those whom it concerns hear of it', async () => {
  const sandbox = await startSandbox()
  const as =
    (role: string) =>
    async ({ method, path }: { method: string; path: string }, body: object) => {
      const headers = { authorization: `bearer ${role}`, 'content-type': 'application/json' }
      const answer = await fetch(sandbox.origin + path, { method, headers, body: JSON.stringify(body) })
      return JSON.stringify(((await answer.json()) as { data: unknown }).data)
    }
  const [buyer, owner] = [as('buyer'), as('owner')]
  const page = { page: 1, limit: 99 }
  const work = { type: 19, target: 702 }

  await buyer(userInfoUpd, { nickName: '小沈' })
  await buyer(addLike, { ...work, status: 0 })
  await buyer(createWorkComment, { ...work, content: '写得好' })
  await buyer(smAddOrCancel, { toUserId: 1003 })
  const notices = await owner(messagePageList, { typeId: 12, ...page })
  for (const deed of ['小沈 赞了您的作品', '小沈 评论了您的作品：写得好', '小沈 关注了您'])
    expect(notices).toContain(deed)
  expect(await owner(getWorkCommentByTargetId, { ...work, ...page })).toContain('小沈')
  expect(await buyer(yxAttentionDetail, { toUserId: 1003 })).toContain('"fansAttention":1')
  expect(await buyer(searchWork, { searchContent: '周慕云', type: 1, ...page })).toContain('"follow":0')

  await owner(detail, { productId: 512 })
  await owner(addCollect, work)
  await owner(commonWorkDataSave, { type: 2, worksId: 7101 })
  expect(await owner(getAllBrowsingHistory, { dataType: '', ...page })).toContain('"productId":512')
  expect(await owner(getCollectionList, { tab: 2, ...page })).toContain('"workId":702')
  expect(await owner(getCollectList, { bizType: 'YC', ...page })).toContain('7101')
  sandbox.reset()
  sandbox.stop()
})
