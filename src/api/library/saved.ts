import { platform } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface CollectRequest {
  bizId: Id
  /** The kind of the saved thing: a code of the backend, such as "YJCW" or "BZFW". */
  bizType: string
  /** The saved thing as JSON text. The list of saved things shows its fields. */
  paramJson: string
  remark?: string
  tyxTopicId?: Id
}
interface SavedItem {
  bizId: Id
  /** The content of the saved thing as JSON text. */
  paramJson?: string
  title?: string
  remark?: string
  createTime?: string
  textMd5?: string
  topUserType?: number
  tyxTopicId?: Id
  bizid?: Id
  aigcId?: Id
  aiImgWorkId?: Id
  showType?: number
}
export interface CollectionEntry extends SavedItem {
  bizType: string
  dataType?: string
}
export interface HistoryEntry extends SavedItem {
  dataType: string
  bizCreateTime?: string
  titleName?: string
}
export interface SavedItemQuery extends PageQuery {
  bizType: string
}

export interface DownloadRecord {
  id: Id
  /** The name that the app shows for the file. `name` is the name of the stored file. */
  fileName: string
  name: string
  createTime: string
  /** The id of a document of the library. Any other file has its address in `fileUrl`. */
  textMd5?: string
  fileUrl?: string
}

export const clickCollect = platform.post<CollectRequest>('yxCollect/add', { changes: 'collection' })
export const cancelCollect = platform.post<CollectRequest>('yxCollect/cancel', { changes: 'collection' })
export const getCollectList = platform.post<SavedItemQuery, PageResult<CollectionEntry>>('yxCollect/list', {
  shows: 'collection',
})
export const getAllBrowsingHistory = platform.post<SavedItemQuery, PageResult<HistoryEntry>>(
  'yxhome/tyx-topic-content/getAllBrowsingHistory',
  { shows: 'history' },
)
export const productAttention = platform.form<{ caseId: Id }>('newAiwriting/productAttention')
export const showAttentionList = platform.post<object, unknown>('newAiwriting/showAttentionList')
export const listDownloadHistory = platform.post<PageQuery, { records: DownloadRecord[]; total: number }>(
  'yxdownload/tyx-download-file/listDownloadHistory',
  { shows: 'history' },
)
/** Deletes records of the user's downloads. The body is a list of the records' ids. */
export const delDownloadHistory = platform.post<Id[]>('yxdownload/tyx-download-file/delDownloadHistory', {
  changes: 'history',
})
