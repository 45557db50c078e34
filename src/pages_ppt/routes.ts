import { page } from '@/utils/page'

export default {
  'generate/new': page('AI生成PPT'),
  'generate/index': page('AI生成PPT'),
  'generate/generating': page<{ pptId: string | number; fileName?: string; theme?: string }>('生成进度', {
    pptId: 8801,
  }),
  'history/index': page('历史记录'),
}
