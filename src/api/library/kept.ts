import { shop } from '@/api/services'
import type { RecommendedProduct } from '@/api/shopping/shopping'
import type { TargetKind } from '@/api/works/works'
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

/** Beside those of `TargetKind`. */
export const SAVED_DOCUMENT = 0
export type CollectedItem =
  | ({ type: typeof TargetKind.work; masterImgUrl: string; content: string } & Work)
  | ({ type: typeof TargetKind.service } & Service)
  | ({
      type: typeof SAVED_DOCUMENT
      bizType: Id
      title: string
      remark: string
      useHot: number
      createTime: string
    } & Document)

/** `id` is that of the record. */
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
/** Empty for all kinds. */
export type BrowseKind = '' | BrowseRecord['dataType']

/** `tab`: 0 all, 1 services, 2 works, 3 documents. */
export const getCollectionList = shop.post<PageQuery & { tab: number }, PageResult<CollectedItem>>(
  'common/common-collect/getCollectionList',
)
export const getAllBrowsingHistory = shop.post<PageQuery & { dataType: BrowseKind }, PageResult<BrowseRecord>>(
  'common/common-browse/getAllBrowsingHistory',
)
/** `ids` are joined by ",". With `isDeleteAll` the whole kind goes. */
export const deleteUserBrowseHistory = shop.post<{ ids: string; isDeleteAll: boolean; dataType: BrowseKind }>(
  'common/common-browse/deleteUserBrowseHistory',
)
