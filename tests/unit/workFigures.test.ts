import { afterAll, beforeAll, expect, test } from 'vitest'
import { yxAttentionDetail } from '@/api/account/user'
import { keywordList2, yxFullTextSearch } from '@/api/home/search'
import { getAllBrowsingHistory } from '@/api/library/saved'
import { worksManagementPage } from '@/api/shop/showroom'
import { getPaintById, myCredit, pointsPay, publishWork } from '@/api/studio/painting'
import { createOneClickAuthoringPaint, downloadWork, getWorkByID } from '@/api/studio/painting'
import { commonBehaviorSave, commonWorkDataSave, createWorkComment, getPaintUserInfo } from '@/api/studio/wordArt'
import { getWorkCommentById, getUserRecommendData } from '@/api/studio/wordArt'
import { paintingPiazza, searchWork, topSearchLeaderboard, universalList } from '@/api/works/plaza'
import {
  discoveryPageWorksList,
  getWorkCommentByTargetId,
  originalWorksDetail,
  originalWorksList,
} from '@/api/works/works'
import { startSandbox } from '../../sandbox/server'

let sandbox: Awaited<ReturnType<typeof startSandbox>>
beforeAll(async () => {
  sandbox = await startSandbox()
})
afterAll(() => {
  sandbox.reset()
  sandbox.stop()
})
const as =
  (role: string) =>
  async ({ method, path }: { method: string; path: string }, body: object = {}) => {
    const query = method === 'GET' || path.includes('{') ? {} : body
    const address = path.replace(/\{(\w+)\}/g, (_, name) => String((body as Record<string, unknown>)[name]))
    const headers = { authorization: `bearer ${role}`, 'content-type': 'application/json' }
    const sent = method === 'GET' ? {} : { body: JSON.stringify(query) }
    const answer = await fetch(sandbox.origin + address, { method, headers, ...sent })
    return ((await answer.json()) as { data: any }).data // eslint-disable-line @typescript-eslint/no-explicit-any
  }
const [author, reader] = [as('buyer'), as('owner')]
const page = { page: 1, limit: 99 }

test('a published work has no likes at first, is found at once by its words, and has the same figures on every page', async () => {
  const painting = await author(getPaintById, { id: 8002 })
  const before = (await author(myCredit)).usableAccount
  await author(publishWork, { id: painting.id, description: '窗边的橘子树', topic: '#果园', status: 1 })
  const [work] = await reader(getUserRecommendData)
  const { id } = work
  expect(work).toMatchObject({ title: '窗边的橘子树', upvote: 0, comment: 0, collect: 0, transpond: 0 })
  for (const found of [
    await reader(searchWork, { searchContent: '橘子树', ...page }),
    await reader(searchWork, { searchContent: '', type: 2, ...page }),
    await reader(discoveryPageWorksList, { firstLevelTab: 2, secondLevelTab: 1, ...page }),
    await reader(paintingPiazza, { subjectId: 0, type: 0, keyWord: '', dataType: 0, ...page }),
    await author(worksManagementPage, { tab: 0, content: '', ...page }),
  ])
    expect(found.data[0].id).toBe(id)

  await reader(commonWorkDataSave, { type: 6, worksId: id })
  await reader(commonWorkDataSave, { type: 2, worksId: id })
  await reader(commonBehaviorSave, { type: 10, worksId: id })
  await reader(createWorkComment, { workId: id, content: '<p>1&lt;2</p>', imgUrl: '', pid: 0, rootId: 0 })
  const { orderId } = await reader(createOneClickAuthoringPaint, { id })
  await reader(pointsPay, { orderId })
  expect(await reader(downloadWork, { workId: id, workPicIndex: 1 })).toMatch(/^http.*png$/)

  expect(await reader(getWorkByID, { id })).toMatchObject({ upvote: 1, collect: 1, comment: 1, giveLike: 0 })
  expect(await author(originalWorksDetail, { id })).toMatchObject({ praiseNum: 1, collectNum: 1, commentNum: 1 })
  expect((await author(worksManagementPage, { tab: 0, content: '', ...page })).data[0]).toMatchObject({
    browseNum: 1,
    praiseNum: 1,
  })
  const [historyEntry] = (await reader(getAllBrowsingHistory, { bizType: '', ...page })).data
  expect(JSON.parse(historyEntry.paramJson)).toMatchObject({ aiImgWorkId: id, readNum: 1, commemtNum: 1 })
  expect((await reader(getWorkCommentById, { workId: id, ...page })).data).toMatchObject([{ content: '<p>1&lt;2</p>' }])
  expect((await author(getWorkCommentByTargetId, { type: 19, target: id, ...page })).data[0].content).toBe('1<2')
  expect((await author(myCredit)).usableAccount - before).toBe(6) // the author gets points for his first published work, and for the work that the reader has made after its model (画同款)
})

test('a private work is listed only for its author', async () => {
  await author(publishWork, { id: 8003, description: '只给自己看', topic: '', status: 0 })
  const lists = (who: typeof author) =>
    Promise.all([
      who(originalWorksList, { userId: 1002, ...page }),
      who(searchWork, { searchContent: '只给自己看', ...page }),
    ])
  for (const { data } of await lists(author)) expect(JSON.stringify(data)).toContain('只给自己看')
  for (const { data } of await lists(reader)) expect(JSON.stringify(data)).not.toContain('只给自己看')
})

test.each([1102, 1101, 1003, 1002])('the figures of user %d are the sums of his list of works', async userId => {
  const { data, total } = await reader(originalWorksList, { userId, ...page })
  const likes = data.reduce((sum: number, { praiseNum }: { praiseNum: number }) => sum + praiseNum, 0)
  expect((await reader(yxAttentionDetail, { toUserId: userId })).praiseNum).toBe(likes)
  expect(await reader(getPaintUserInfo, { userId })).toMatchObject({ workTotal: total, praised: likes })
  const ranked = (await reader(universalList, { type: 2 })).find((row: { userId: number }) => row.userId === userId)
  expect(ranked.total).toBe(total)
})

test('each term that the platform suggests finds something', async () => {
  for (const { searchTerm } of await reader(topSearchLeaderboard, { number: 50 })) {
    const found = await reader(searchWork, { searchContent: searchTerm.replace(/<.*/, ''), ...page })
    expect(found.total, searchTerm).toBeGreaterThan(0)
  }
  for (const { keyword } of await reader(keywordList2)) {
    const found = await reader(yxFullTextSearch, { keyWord: keyword, type: 0, page: 1, limit: 5 })
    expect(Object.values(found).flat().length, keyword).toBeGreaterThan(0)
  }
})
