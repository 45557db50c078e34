import { expect, test } from 'vitest'
import { groupActivitiesOfDay, isRemovedEntry, groupActivityFiles } from '@/components/people/dynamics'
import { getUserMenuEntries } from '@/areas/home/homeShell/mine/entries'

test('the files of a day are recognised by their endings, and its entries are counted by type', () => {
  const frame = 'https://oss/a.mp4?x-oss-process=video/snapshot,t_1000'
  expect(
    groupActivityFiles({ workImg: ['https://oss/a.mp4', frame, 'https://oss/1.png', 'https://oss/2.jpg'] }),
  ).toEqual({
    video: 'https://oss/a.mp4',
    cover: frame,
    pictures: ['https://oss/1.png', 'https://oss/2.jpg'],
  })
  expect(groupActivityFiles({ productResources: ['a.mp4'] }).cover).toBe('')

  const works = [
    { status: 0, targetId: 1 },
    { status: 5, targetId: 2 },
    { status: 3, targetId: 3 },
  ]
  const groups = groupActivitiesOfDay({
    day: 1,
    mouth: 2,
    dynamics: [
      { type: 7, userDynamicsList: [{ status: 0, productId: 9, targetId: 9 }] },
      { type: 3, userDynamicsList: works },
      { type: 0, userDynamicsList: [] },
    ],
  })
  expect(groups.map(({ title }) => title)).toEqual(['发布了 3 次作品', '卖出了 1 个服务'])
  expect(groups.flatMap(({ kind, entries }) => entries.map(entry => isRemovedEntry(kind, entry)))).toEqual([
    false,
    false,
    true,
    true,
  ])
})

const ios = (value: number | string) => [{ id: 1, text: 'IOS', value }]
test.each([
  ['a user', { standing: 0 }, 1, false, ['营销中心', '工作台']],
  ['an internal partner', { standing: 1 }, 23, false, ['营销管理']],
  ['an administrator', { standing: 2, admin: true }, 4, false, ['营销管理', '工作台']],
  ['an iPhone user while the app is in review', { standing: 1 }, 0, ios(0), []],
  ['an iPhone user', { standing: 3 }, -1, ios('1'), ['营销中心']],
  ['an iPhone user before the platform’s settings have loaded', {}, -1, [], []],
] as const)('on his own page, %s sees only the functions that he may use', (_, user, storeStatus, switches, own) => {
  const labels = getUserMenuEntries({ userId: 1, ...user }, { storeStatus }, switches as never).map(
    ({ label }) => label,
  )
  expect(labels.filter(label => /营销|工作台/.test(label))).toEqual(own)
})
