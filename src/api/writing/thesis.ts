import { theses } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A subject or a kind of text. */
export interface WritingType {
  id: Id
  icon: string
  title: string
  intro: string
}
export const WritingStatus = { running: 0, done: 1, failed: 2 } as const
export interface WritingLog {
  id: Id
  /** The name without its extension. */
  fileName: string
  createTime: string
  status: number
  /** The price in points. */
  integral?: number
  retryCount: number
  ossUrl: string
  /** The address to open instead of `ossUrl`. */
  path?: string
}

/** `length` is the number of characters. */
export const generateArticle = theses.post<{ id: Id; title: string; length: number }>('writing/startGenerate')
/** An empty query returns all types. */
export const getWritingTypeList = theses.get<{ query: string }, WritingType[]>('writing/writingType')
export const getWritingTypeLogList = theses.post<PageQuery & { fileName: string }, PageResult<WritingLog>>(
  'writing/logPageList',
)
export const retryGenerateArticle = theses.post<{ id: Id }>('writing/reGenerate')
