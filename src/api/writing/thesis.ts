import { theses } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A subject or a kind of text that the AI can write. */
export interface WritingType {
  id: Id
  icon: string
  title: string
  intro: string
}
export const WritingStatus = { running: 0, done: 1, failed: 2 } as const
export interface WritingLog {
  id: Id
  /** The name of the text without its extension. */
  fileName: string
  createTime: string
  status: number
  /** The price of the text in points. */
  integral?: number
  retryCount: number
  ossUrl: string
  /** The address of the finished text. When `path` is missing, the app opens `ossUrl` instead. */
  path?: string
}

/** Makes the AI write a thesis. `length` is the number of characters. */
export const generateArticle = theses.post<{ id: Id; title: string; length: number }>('writing/startGenerate', {
  changes: ['points', 'documents'],
})
/** Returns the kinds of texts that match a search. An empty query returns all. */
export const getWritingTypeList = theses.get<{ query: string }, WritingType[]>('writing/writingType')
export const getWritingTypeLogList = theses.post<PageQuery & { fileName: string }, PageResult<WritingLog>>(
  'writing/logPageList',
  { shows: 'documents' },
)
export const retryGenerateArticle = theses.post<{ id: Id }>('writing/reGenerate', { changes: 'documents' })
