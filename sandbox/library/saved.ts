// what users have collected and looked at, in all its kinds
import dayjs from 'dayjs'
import {
  type CollectionEntry,
  type HistoryEntry,
  cancelCollect,
  clickCollect,
  getAllBrowsingHistory,
  getCollectList,
} from '@/api/library/saved'
import { sameId, type Id } from '@/utils/text/id'
import { answer, pageOf } from '../answers'
import { world } from '../world'

const time = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD 09:12:30')
const picture = (name: string) => `/files/works/${name}.jpg`

/** Kind, display form, the chip it is found under, the item. */
const samples: [kind: string, showType: number, chip: string, item: Record<string, unknown>][] = [
  [
    'WK',
    1,
    'ZH',
    {
      textMd5: 'text0',
      dataType: 'WK',
      title: '关于进一步规范合同管理工作的通知',
      content: '各部门应当在合同签订前完成主体资格、履约能力与争议条款的审查。',
      origin: '政策法规司',
    },
  ],
  [
    'SCJ',
    1,
    'ZH',
    { keyword: '乡村振兴', content: '围绕乡村振兴整理的最新动态与权威表述。', hot: 18, dataType: 'SCJ' },
  ],
  [
    'MDPV',
    1,
    'ZH',
    {
      mainHead: '数字政府建设加速',
      contentValidity: '多地上线一网通办。',
      images: ['works/library2.jpg'],
      author: '新华社',
      title: '要闻',
      textMd5: 'text6',
    },
  ],
  [
    'ZW',
    1,
    'ZH',
    {
      mainHead: '坚持的力量',
      text: '真正的坚持，是在没有掌声的时候依然把脚步放稳。',
      hot: 66,
      esId: 'es0',
      tabName: '素材',
      labels: ['奋斗', '成长'],
      publishTime: '2026-11-20',
    },
  ],
  ['YC', 1, 'YC', { titleName: '写作提纲怎么搭', content: '先定结论，再列三个支撑点。', readNum: 320, commemtNum: 6 }],
  ['YC', 2, 'YC', { titleName: '秋日茶席', imgs: [picture('library1')], readNum: 88 }],
  [
    'YC',
    3,
    'TW',
    { titleName: '茶叶包装三稿', imgs: [picture('library2'), picture('library3'), picture('library4')], readNum: 41 },
  ],
  ['YC', 4, 'YC', { titleName: '五分钟讲清劳动合同', imgs: [picture('library5')], readNum: 1800 }],
  ['MB', 1, 'MB', { titleName: '房屋租赁合同模板', content: '适用于个人住宅出租。', readNum: 950, comment: 3 }],
  ['MB', 2, 'MB', { titleName: '会议通知模板', img: picture('library1'), imgs: [picture('library1')], readNum: 210 }],
  [
    'BZFW',
    1,
    'FW',
    {
      servicesId: 71,
      servicesName: '合同审查（标准版）',
      brief: '<p>逐条标注风险与修改建议</p>',
      minPrice: 199,
      salesVolume: 86,
      star: 4.9,
      contents: 12,
      intelligence: 1,
    },
  ],
  [
    'YJCW',
    1,
    'FW',
    {
      name: '劳动仲裁申请书',
      condition: '填写基本信息即可生成',
      price: 29,
      originalPrice: 59,
      labelId: 'AIGCgao0001',
      star: 4.7,
    },
  ],
  [
    'yxvb',
    1,
    'ZH',
    {
      headImg: '/files/yx/yxvb_logoImage2.png',
      titleName: '十二月新功能',
      content: '<p>AI公文包上线。</p>',
      textMd5: 'text0',
      bizid: 5,
    },
  ],
]
const SERVICE = ['BZFW', 'ZYFW']
type Row = CollectionEntry & HistoryEntry & { chip: string }
const seeded = (): Row[] =>
  samples.map(([kind, showType, chip, item], place) => ({
    chip,
    bizId: item.textMd5 ? String(item.textMd5) : `saved${place}`,
    bizType: kind,
    dataType: kind === 'BZFW' ? SERVICE[1]! : kind,
    showType,
    title: String(item.title ?? ''),
    titleName: String(item.titleName ?? item.title ?? ''),
    textMd5: item.textMd5 as string | undefined,
    topUserType: 1,
    tyxTopicId: 1,
    createTime: time(place),
    bizCreateTime: time(place),
    // one that no reader understands
    paramJson:
      place === 5 ? '{broken' : JSON.stringify({ dataType: kind, topUserType: 1, tyxTopicId: 1, ...item, showType }),
  }))
export const saved = world<{ of: Record<Id, Row[]>; seen: Record<Id, Row[]> }>({
  full: () => ({ of: { 1002: seeded() }, seen: { 1002: seeded() } }),
  empty: () => ({ of: {}, seen: {} }),
})
const savedBy = (userId: Id) => (saved.of[userId] ??= [])
export const isSaved = (userId: Id, bizId: Id) => savedBy(userId).some(row => sameId(row.bizId, bizId))

answer(clickCollect, ({ bizId, bizType, paramJson, remark }, { user }) => {
  if (!isSaved(user.userId, bizId))
    savedBy(user.userId).unshift({
      chip: 'ZH',
      bizId,
      bizType,
      dataType: bizType,
      paramJson,
      remark,
      createTime: time(0),
    })
  return null
})
answer(cancelCollect, ({ bizId }, { user }) => {
  saved.of[user.userId] = savedBy(user.userId).filter(row => !sameId(row.bizId, bizId))
  return null
})
const under = (rows: Row[], chip: string) =>
  rows.filter(row => !chip || row.chip === chip).map(({ chip: _, ...row }) => row)
answer(getCollectList, ({ bizType, ...query }, { user }) => pageOf(under(savedBy(user.userId), bizType), query))
answer(getAllBrowsingHistory, ({ bizType, ...query }, { user }) =>
  pageOf(under(saved.seen[user.userId] ?? [], bizType), query),
)
