import { page, unbuiltPage } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

/** The address of each page, with the file that shows it. */
export default {
  'pages_AIfont/AIFont/AIFont': page('components/ThemeHome.vue', 'AI艺术字', { props: { kind: 'font' } }),
  'pages_AIfont/AIFont/aiPaint/aiPaint': page<{ id?: Id; pId?: Id; title?: string }>(
    'wordArt/makeWordArt/makeWordArt.vue',
    'AI艺术字',
    { sample: { id: 11, pId: 1 } },
  ),
  'pages_AIfont/AIFont/aiPaint/components/moreWorks': page<{ subjectId?: Id; pId?: Id }>(
    'themes/moreWorks.vue',
    'AI艺术字',
    { props: { kind: 'font' }, sample: { subjectId: 11, pId: 1 } },
  ),
  'pages_AIfont/AIFont/searchPage': page<{ key?: string; type?: 1 | 2 | ''; id?: Id }>(
    'themes/searchThemes.vue',
    'AI艺术字',
    { props: { kind: 'font' }, sample: { type: 1 } },
  ),
  'pages_AIfont/AIFont/sort': page<{ id?: Id }>('themes/categories.vue', 'AI艺术字-分类', { props: { kind: 'font' } }),
  'pages_AIfont/firstOneKeyCreate/firstOneKeyCreate': page<{ id: Id; userId: Id }>(
    'themes/oneKeyCreate.vue',
    '一键创作',
    { props: { kind: 'font' }, login: true, sample: { id: 7103, userId: 1004 } },
  ),
  'pages_AIfont/pages_AIfontIndex/pages_AIfontIndex': page<{ index?: 1 | 3 }>('board/studioHome.vue', '画板', {
    props: { kind: 'font' },
    sample: { index: 3 },
  }),
  'pages_draw/AIDraw/AIDraw': page('themes/paintingThemes.vue', 'AI绘画'),
  'pages_draw/AIDraw/aiPaint/aiPaint': page<{
    id?: string | number
    pId?: string | number
    title?: string
    draw?: boolean
    index?: number
  }>('painting/makePainting/makePainting.vue', 'AI绘画', { sample: { id: 11, pId: 1, draw: true } }),
  'pages_draw/AIDraw/aiPaint/components/moreWorks': page<{ subjectId?: string | number; pId?: string | number }>(
    'themes/moreWorks.vue',
    'AI绘画',
    {
      props: { kind: 'painting' },
      sample: {
        subjectId: 11,
        pId: 1,
      },
    },
  ),
  'pages_draw/AIDraw/compositePicture': page<{ id?: string | number }>('painting/blendPictures.vue', '合成图片'),
  'pages_draw/AIDraw/cuteBaby': page('baby/predictBaby.vue', '预测胎儿宝宝长相'),
  'pages_draw/AIDraw/lexicon': page<{ id?: string | number }>('painting/picturePrompts/picturePrompts.vue', '图生词'),
  'pages_draw/AIDraw/lexiconHistory': page('painting/picturePrompts/promptHistory.vue', '历史数据', { login: true }),
  'pages_draw/AIDraw/searchPage': page<{ key?: string; type?: 1 | 2 | ''; id?: string | number }>(
    'themes/searchThemes.vue',
    'AI绘画',
    { props: { kind: 'painting' }, sample: { type: 1 } },
  ),
  'pages_draw/AIDraw/sort': page<{ id?: string | number; index?: number }>('themes/categories.vue', 'AI绘画-分类', {
    props: { kind: 'painting' },
    sample: { id: 1, index: 0 },
  }),
  'pages_draw/AiWorkRelease/AiWorkRelease': page<{ id: string | number; type?: 'video' }>(
    'shareWork/shareWork.vue',
    '分享作品',
    { login: true, sample: { id: 8001 } },
  ),
  'pages_draw/aiBabyDetail/aiBabyDetail': page<{ id: string | number }>('baby/babyResult.vue', '预测结果', {
    login: true,
    sample: { id: 9101 },
  }),
  'pages_draw/collect/collect': page('creationTools.vue', 'AI创作'),
  'pages_draw/firstOneKeyCreate/firstOneKeyCreate': page<{ id: string | number; userId: string | number }>(
    'themes/oneKeyCreate.vue',
    '一键创作',
    {
      props: { kind: 'painting' },
      login: true,
      sample: {
        id: 7101,
        userId: 1102,
      },
    },
  ),
  'pages_draw/generatorResult/generatorResult': page<{ id: string | number; type?: 'video' }>(
    'workDetails.vue',
    '作品详情',
    { login: true, sample: { id: 8001 } },
  ),
  'pages_draw/instructions/instructions': page('points/pointsGuide.vue', '说明'),
  'pages_draw/myAlbum/myAlbum': page('baby/babyAlbum.vue', '萌娃预测', { login: true }),
  'pages_draw/pages_drawIndex/pages_drawIndex': page<{
    index?: number
    tabCurrent?: number
    showList?: boolean
    type?: string
  }>('board/studioHome.vue', 'AI创作', { props: { kind: 'painting' }, sample: { index: 3 } }),
  'pages_draw/points/points': page('points/myPoints.vue', '我的积分'),
  'pages_draw/records/records': page('points/pointsRecords.vue', '积分记录', { login: true }),
  'pages_draw/topUp/topUp': page('points/topUp.vue', '积分充值'),
  'pages_three_level/newWriterPage/newWriterPage': unbuiltPage('professionalPainters.vue'),
  'pages_video/addVideo/addVideo': page<{ id?: Id; pId?: Id; title?: string; draw?: boolean }>(
    'video/makeVideo/makeVideo.vue',
    'AI短视频',
    {
      sample: {
        id: 11,
        pId: 1,
        draw: true,
      },
    },
  ),
  'pages_video/addVideo/components/moreWorks': page<{ subjectId?: Id; pId?: Id }>('themes/moreWorks.vue', 'AI短视频', {
    props: { kind: 'video' },
    sample: { subjectId: 11, pId: 1 },
  }),
  'pages_video/firstOneKeyCreate/firstOneKeyCreate': page<{ id: Id; userId: Id }>(
    'themes/oneKeyCreate.vue',
    '一键创作',
    { props: { kind: 'video' }, login: true, sample: { id: 7107, userId: 1103 } },
  ),
  'pages_video/index/index': page('components/ThemeHome.vue', 'AI短视频', { props: { kind: 'video' } }),
  'pages_video/searchPage/searchPage': page<{ key?: string; type?: 1 | 2 | ''; id?: Id }>(
    'themes/searchThemes.vue',
    'AI短视频',
    { props: { kind: 'video' }, sample: { type: 1 } },
  ),
  'pages_video/sort/sort': page<{ id?: Id; index?: number }>('themes/categories.vue', 'AI短视频-分类', {
    props: { kind: 'video' },
    sample: { id: 1, index: 0 },
  }),
}
