import { theses } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A theme or a genre. */
export interface WritingType {
  id: Id
  icon: string
  title: string
  intro: string
}
export const WritingStatus = { running: 0, done: 1, failed: 2 } as const
export interface WritingLog {
  id: Id
  /** Without its ending. */
  fileName: string
  createTime: string
  status: number
  /** Points that it took. */
  integral?: number
  retryCount: number
  ossUrl: string
  /** What to open in place of `ossUrl`. */
  path?: string
}

/** `length` in characters. */
export const generateArticle = theses.post<{ id: Id; title: string; length: number }>('writing/startGenerate')
/** An empty query finds all. */
export const getWritingTypeList = theses.get<{ query: string }, WritingType[]>('writing/writingType')
export const getWritingTypeLogList = theses.post<PageQuery & { fileName: string }, PageResult<WritingLog>>(
  'writing/logPageList',
)
export const retryGenerateArticle = theses.post<{ id: Id }>('writing/reGenerate')
