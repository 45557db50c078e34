import { shop } from '@/api/services'
import type { RecommendedProduct } from '@/api/shopping/shopping'
import type { ReactionTargetKind } from '@/api/works/works'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

interface Work {
  workId: Id
  headImg: string
  userName: string
  tyxTopicId: Id
  isPraise: boolean
  praiseNum: number
}
type Service = Pick<
  RecommendedProduct,
  'productId' | 'productImage' | 'productName' | 'executorAvatar' | 'storeName' | 'tags' | 'price'
>
interface Document {
  bizId: Id
  textMd5: string
  topUserType: Id
  tyxTopicId: Id
}

/** The value of `type` for a saved document. `ReactionTargetKind` contains the values for other saved things. */
export const SAVED_DOCUMENT_TYPE = 0
export type BookmarkedItem =
  | ({ type: typeof ReactionTargetKind.work; masterImgUrl: string; content: string } & Work)
  | ({ type: typeof ReactionTargetKind.service } & Service)
  | ({
      type: typeof SAVED_DOCUMENT_TYPE
      bizType: Id
      title: string
      remark: string
      useHot: number
      createTime: string
    } & Document)

/** A record in the user's browsing history. `id` is the id of the record, not of the thing that the user has viewed. */
export type BrowseRecord = { id: Id } & (
  | ({ dataType: 'ZPJ'; targetId: Id; targetMasterImgUrl: string; targetContent: string } & Work)
  | ({ dataType: 'TJFW' } & Service)
  | ({
      dataType: 'ZL'
      targetFileName: string
      targetContent: string
      targetHot: number
      updateTime: string
    } & Document)
)
/** The filter of the browsing history: the kind of things to show, or empty for all kinds. */
export type BrowsingHistoryFilter = '' | BrowseRecord['dataType']

/** Returns the things that the user has saved. `tab` is 0 for all, 1 for services, 2 for works, 3 for documents. */
export const getCollectionList = shop.post<PageQuery & { tab: number }, PageResult<BookmarkedItem>>(
  'common/common-collect/getCollectionList',
  { shows: 'collection' },
)
export const getAllBrowsingHistory = shop.post<
  PageQuery & { dataType: BrowsingHistoryFilter },
  PageResult<BrowseRecord>
>('common/common-browse/getAllBrowsingHistory', { shows: 'history' })
/** Deletes records of the browsing history. `ids` are joined by ",". With `isDeleteAll`, all records of this kind are deleted. */
export const deleteUserBrowseHistory = shop.post<{
  ids: string
  isDeleteAll: boolean
  dataType: BrowsingHistoryFilter
}>('common/common-browse/deleteUserBrowseHistory', { changes: 'history' })
