import { corpus } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A passage of a file that the user uploaded. The AI uses it to write documents. */
export interface CorpusEntry {
  esId: Id
  title: string
  text: string
  publishTime: string
  labels?: { label: string }[] | null
  origin?: string
}
export interface CorpusFile {
  id: Id
  filename: string
  url: string
  createTime: string
}
/** Whether a search looks for `keyword` in the texts or in the labels. */
export const KeywordType = { text: 1, label: 2 } as const
export interface CorpusQuery {
  keyword: string
  orderBy: 'DESC' | 'ASC'
  sortType: 1
  type: (typeof KeywordType)[keyof typeof KeywordType] | ''
}
export const pageQuery = corpus.post<CorpusQuery & PageQuery, PageResult<CorpusEntry>>('pageQuery', { shows: 'corpus' })
export const materialDetail = corpus.post<{ esId: Id }, CorpusEntry>('materialDetail', { shows: 'corpus' })
export const delMaterialData = corpus.post<{ esIds: Id | Id[] }>('delMaterialData', { changes: 'corpus' })
export const memory = corpus.post<void, { usedSpace: string | number; totalSpace: string | number }>('memory', {
  shows: 'corpus',
})
export const listFiles = corpus.post<PageQuery, { records: CorpusFile[]; total: number }>('listFiles', {
  shows: 'corpus',
})
export const deleteFiles = corpus.post<{ ids: Id }>('deleteFiles', { changes: 'corpus' })
