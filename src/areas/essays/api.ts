import { essay } from '@/api/services'
import type { EceFilter, EceMaterial } from '@/api/study'
import type { PageQuery, PageResult } from '@/utils/calls/request'

/** A collection of golden sentences as a Word file. */
export interface EceHandbookFile {
  fileName: string
  url: string
  createTime: string
}
export const queryeceDataALLAndToDayCount = essay.post<EceFilter, { toDayCount: number; allCount: number }>(
  'queryeceDataALLAndToDayCount',
)
export const handbookList = essay.post<EceFilter & PageQuery, { records: EceHandbookFile[]; total: number }>(
  'handbookList',
)
/** By initial letter; an empty one finds all. */
export const queryTopicWordData = essay.post<
  EceFilter & PageQuery & { keywordAZ: string },
  PageResult<{ topicWord: string }>
>('queryTopicWordData')
export const myEceDataCollect = essay.post<PageQuery, PageResult<EceMaterial>>('myEceDataCollect')
