import { type BrowseRecord, type BookmarkedItem, SAVED_DOCUMENT_TYPE } from '@/api/library/kept'
import { ReactionTargetKind } from '@/api/works/works'
import type { LibraryTextIds } from '@/api/writing/document'
import type { ListedWork } from '@/services/works/useListedWorkActions'

type Service = Extract<BookmarkedItem, { type: typeof ReactionTargetKind.service }>
/**
 * An item that the user has collected or looked at. Either `work`, `service` or `document` is set; none of them for a kind that this app
 * doesn't know.
 */
export interface SavedItem {
  key: string
  work?: ListedWork & { cover: string; title: string; author: string }
  service?: Omit<Service, 'type'>
  document?: { topic: LibraryTextIds; title: string; text: string; hot: number; time: string }
}

export const savedItemKinds = ['全部', '服务', '作品', '资料'].map((value, id) => ({ id, value }))
export const DOCUMENTS_TAB = 3

export function itemFromCollection(row: BookmarkedItem): SavedItem {
  if (row.type === ReactionTargetKind.work)
    return {
      key: `19-${row.workId}`,
      work: { ...row, id: row.workId, cover: row.masterImgUrl, title: row.content, author: row.userName },
    }
  if (row.type === ReactionTargetKind.service) return { key: `21-${row.productId}`, service: row }
  if (row.type !== SAVED_DOCUMENT_TYPE) return { key: JSON.stringify(row) }
  const { bizId, bizType, title, remark, useHot, createTime } = row
  return {
    key: `0-${row.textMd5}`,
    document: {
      topic: { ...row, bizid: bizId, dataType: bizType },
      title,
      text: remark,
      hot: useHot,
      time: createTime,
    },
  }
}

export function itemFromHistory(row: BrowseRecord): SavedItem {
  const key = String(row.id)
  if (row.dataType === 'ZPJ')
    return {
      key,
      work: { ...row, id: row.targetId, cover: row.targetMasterImgUrl, title: row.targetContent, author: row.userName },
    }
  if (row.dataType === 'TJFW') return { key, service: row }
  if (row.dataType !== 'ZL') return { key }
  const { bizId, targetFileName, targetContent, targetHot, updateTime } = row
  return {
    key,
    document: {
      topic: { ...row, bizid: bizId },
      title: targetFileName,
      text: targetContent,
      hot: targetHot,
      time: updateTime,
    },
  }
}
