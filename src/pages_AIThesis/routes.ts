import { page } from '@/utils/page'

export default {
  'home/home': page('AI论文'),
  'search/search': page<{ searchKey?: string }>('搜索', { searchKey: '论文' }),
  'history/history': page('历史记录'),
}
