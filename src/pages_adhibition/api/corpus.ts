import { service } from '@/api/endpoint'
import type { PageQuery, PageResult } from '@/utils/request'

const database = service('/inkvaleapi/yxBriefCase/database/')

type Id = string | number

/** A passage of the user's own files, on which drafted documents draw. */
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
/** `type`: 1 by a search text, 2 by a label. */
export interface CorpusQuery {
  keyword: string
  orderBy: 'DESC' | 'ASC'
  sortType: 1
  type: 1 | 2 | ''
}
export const pageQuery = database.post<CorpusQuery & PageQuery, PageResult<CorpusEntry>>('pageQuery')
export const materialDetail = database.post<{ esId: Id }, CorpusEntry>('materialDetail')
export const delMaterialData = database.post<{ esIds: Id | Id[] }>('delMaterialData')
export const memory = database.post<void, { usedSpace: string | number; totalSpace: string | number }>('memory')
export const listFiles = database.post<PageQuery, { records: CorpusFile[]; total: number }>('listFiles')
export const deleteFiles = database.post<{ ids: Id }>('deleteFiles')
