import { page } from '@/utils/page'

type Id = string | number
export default {
  'AIFont/AIFont': page('AI艺术字'),
  'AIFont/aiPaint/aiPaint': page<{ id?: Id; pId?: Id; title?: string }>('AI艺术字', { id: 11, pId: 1 }),
  'AIFont/aiPaint/components/moreWorks': page<{ subjectId?: Id; pId?: Id }>('AI艺术字', { subjectId: 11, pId: 1 }),
  'AIFont/searchPage': page<{ key?: string; type?: 1 | 2 | ''; id?: Id }>('AI艺术字', { type: 1 }),
  'AIFont/sort': page<{ id?: Id }>('AI艺术字-分类'),
  'firstOneKeyCreate/firstOneKeyCreate': page<{ id: Id; userId: Id }>('一键创作', { id: 7103, userId: 1004 }),
  'pages_AIfontIndex/pages_AIfontIndex': page<{ index?: 1 | 3 }>('画板', { index: 3 }),
}
