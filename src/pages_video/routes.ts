import { page } from '@/utils/page'

type Id = string | number
export default {
  'addVideo/addVideo': page<{ id?: Id; pId?: Id; title?: string; draw?: boolean }>('AI短视频', {
    id: 11,
    pId: 1,
    draw: true,
  }),
  'addVideo/components/moreWorks': page<{ subjectId?: Id; pId?: Id }>('AI短视频', { subjectId: 11, pId: 1 }),
  'firstOneKeyCreate/firstOneKeyCreate': page<{ id: Id; userId: Id }>('一键创作', { id: 7107, userId: 1103 }),
  'index/index': page('AI短视频'),
  'searchPage/searchPage': page<{ key?: string; type?: 1 | 2 | ''; id?: Id }>('AI短视频', { type: 1 }),
  'sort/sort': page<{ id?: Id; index?: number }>('AI短视频-分类', { id: 1, index: 0 }),
  'video-call/video-call': page<Record<'roomId' | 'userId' | 'callUserId', string | number>>('', {
    roomId: 4711,
    userId: 1002,
    callUserId: 1004,
  }),
}
