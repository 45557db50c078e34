import { pageUrl } from '@/utils/pages/page'

/** The page that shows a polished text. */
export const getPolishedTextUrl = (id: string | number) =>
  pageUrl('/pages_adhibition/highScoreHistoryDetail/highScoreHistoryDetail', { id, type: 1 })
