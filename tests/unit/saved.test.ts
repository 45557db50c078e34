import { expect, test } from 'vitest'
import {
  readSavedEntry,
  previewOfSavedEntry,
  pageUrlOfSavedEntry,
  type CollectionOrHistoryEntry,
  type SavedListName,
} from '@/areas/library/favourites/saved'
import { toggleSetting, toShownSettings } from '@/areas/account/settings/recommendations/switches'

const readTarget = (list: SavedListName, entry: Partial<CollectionOrHistoryEntry>, item: object = {}) => {
  const saved = readSavedEntry(
    { bizId: 'b', ...entry, paramJson: JSON.stringify(item) } as CollectionOrHistoryEntry,
    list,
  )
  const [path, query = ''] = pageUrlOfSavedEntry(saved, list).split('?')
  return [path!.split('/').pop(), Object.fromEntries(new URLSearchParams(query))] as const
}

test('each kind of saved entry opens its own page, from the collections and from the history', () => {
  const table: [SavedListName, Partial<CollectionOrHistoryEntry>, object, string, object][] = [
    [
      'collections',
      { bizType: 'YC' },
      { dataType: 'YC', showType: 3, aiImgWorkId: 7, tyxTopicId: 9 },
      'searchList',
      { workId: '7', lookUserId: '9' },
    ],
    ['history', { dataType: 'YC' }, { dataType: 'YC', showType: 3, topUserType: 1 }, 'textDetails', { type: '3' }],
    ['history', { dataType: 'YC' }, { dataType: 'YC', showType: 3, aiImgWorkId: 7 }, 'searchList', { workId: '7' }],
    ['collections', { bizType: 'MDPV', textMd5: 'm' }, {}, 'textDetails', { type: '5', textMd5: 'm' }],
    ['collections', { bizType: 'WK' }, { textMd5: 'm' }, 'informationBaseDetails', { md5Label: 'm', type: '3' }],
    ['collections', { bizType: 'BZFW' }, { bizType: 2, servicesId: 5 }, 'trusteeshipPage', { id: '5' }],
    ['collections', { bizType: 'BZFW', bizId: 8 }, { servicesId: 5 }, 'buyServeDetails', { id: '8' }],
    ['history', { dataType: 'ZYFW', tyxTopicId: 0 }, { id: 4 }, 'AIdetail', { serviceId: '4', type: '2' }],
    ['history', { dataType: 'ZYFW', tyxTopicId: 1 }, { servicesId: 5 }, 'buyServeDetails', { id: '5' }],
    ['collections', { bizType: 'YJCW' }, { labelId: 'AIGCgao0002-006 AIGCgao0002-002-001' }, 'documentWritingPage', {}],
    ['collections', { bizType: 'YJCW' }, { labelId: 'AIGCgao0002-002' }, 'AIdetail', { type: '1' }],
    ['collections', { bizType: 'other', topUserType: 2 }, {}, 'textDetails', { type: '4' }],
  ]
  for (const [list, entry, item, page, query] of table) {
    const [path, actualQuery] = readTarget(list, entry, item)
    expect(path, JSON.stringify([list, entry])).toBe(page)
    expect(actualQuery).toMatchObject(query)
  }
  const tool = readSavedEntry(
    { bizType: 'YJCW', bizId: 1, paramJson: '{"labelId":"AIGCgao0002-002"}' } as CollectionOrHistoryEntry,
    'collections',
  )
  expect(previewOfSavedEntry(tool, 'collections')!.comments!.to).toContain('documentWritingPage')
  const article = readSavedEntry(
    { bizType: 'yxvb', paramJson: '{"headImg":"/logo.png"}' } as CollectionOrHistoryEntry,
    'collections',
  )
  expect(previewOfSavedEntry(article, 'collections')!.author).toMatchObject({ src: '/logo.png' })
  expect(
    previewOfSavedEntry(
      readSavedEntry({ bizType: 'YC', paramJson: '{broken' } as CollectionOrHistoryEntry, 'collections'),
      'collections',
    ),
  ).toBeTruthy()
})

test('a change of one source of recommendations can change the main switch, and the main switch changes all sources', () => {
  const all = { isOpen: 1, location: 1, search: 1, follow: 1, richness: 1 } as const
  const none = { isOpen: 0, location: 0, search: 0, follow: 0, richness: 0 } as const
  expect(toggleSetting(all, 'isOpen')).toEqual(none)
  expect(toggleSetting(none, 'isOpen')).toEqual(all)
  expect(toggleSetting(none, 'search')).toEqual({ ...none, isOpen: 1, search: 1, richness: 1 })
  expect(toggleSetting({ ...none, isOpen: 1, follow: 1 }, 'follow')).toEqual({ ...none, richness: 1 })
  expect(toShownSettings({ ...all, isOpen: 0 })).toMatchObject({ location: 0, search: 0, follow: 0 })
})
