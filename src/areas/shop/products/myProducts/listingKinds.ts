import {
  DelistingType,
  ListingStatus,
  type ProductListing,
  deleteShop,
  delistedProductsList,
  executeProductsList,
  productDrafts,
  productDraftsDelete,
  productList,
} from '@/api/shop/product'
import type { ApiResponse, PageQuery, PageResult } from '@/utils/calls/request'
import { parseJson } from '@/utils/text/text'
import { sameId, type Id } from '@/utils/text/id'

export type ListedProduct = Partial<ProductListing> & { id: Id; saveTime?: string }
export type ListingAction =
  'price' | 'stock' | 'takeOff' | 'putOn' | 'delete' | 'edit' | 'copy' | 'commission' | 'pin' | 'data'
export interface ListingButton {
  label: string
  action: ListingAction
  primary?: boolean
}
/**
 * The user who looks at a list of products. With `foreign`, he is the owner of the shop and looks at the list of a member, where he has
 * fewer actions.
 */
export interface ListingViewer {
  foreign: boolean
  shopkeeper: boolean
  userId?: Id
}
interface ListingKind {
  name: string
  /** The name of the products in this list. When the list is empty, it shows the message 暂无 with this name. */
  lacks: string
  load: (query: PageQuery & { keyword: string; userId: Id }) => Promise<ApiResponse<PageResult<ListedProduct> | null>>
  buttons?: (row: ListedProduct, viewer: ListingViewer) => ListingButton[]
  menu?: (row: ListedProduct, viewer: ListingViewer) => ListingButton[]
  remove?: (id: Id, userId: Id) => Promise<ApiResponse>
  /** Whether a tap on a row opens the product's page. */
  opens?: boolean
}
const remove: ListingKind['remove'] = (id, userId) => deleteShop({ productId: [id], userId })
const unlessForeign = (button: ListingButton, { foreign }: ListingViewer) => (foreign ? [] : [button])

/** Returns the address of a draft's picture. The picture is stored as a record; older drafts contain only the address. */
const draftPicture = (text?: string) => parseJson<{ src?: string }>(text, { src: text }).src ?? ''

/** The backend's numbers for the lists of a seller's products. `executed` is the list of services that he provides himself. */
export const ListingTabs = { onSale: 1, review: 2, drafts: 3, delisted: 4, executed: 6 } as const
const AuditStatus = { refused: 0, running: 1 } as const

export const listingKinds: Record<number, ListingKind> = {
  [ListingTabs.onSale]: {
    name: '在售',
    lacks: '在售智能服务',
    opens: true,
    load: query => productList({ ...query, status: ListingStatus.onSale }),
    buttons: (_, viewer) => [
      ...unlessForeign({ label: '编辑', action: 'edit', primary: true }, viewer),
      { label: '下架', action: 'takeOff' },
      { label: '改库存', action: 'stock' },
      { label: '改价格', action: 'price' },
    ],
    menu: ({ topId, executorId }, viewer) => [
      ...unlessForeign({ label: '发同款', action: 'copy' }, viewer),
      ...(viewer.shopkeeper && !sameId(executorId, viewer.userId)
        ? [{ label: '改提成', action: 'commission' as const }]
        : []),
      ...unlessForeign({ label: topId ? '取消置顶' : '置顶', action: 'pin' }, viewer),
      { label: '行为数据', action: 'data' },
    ],
  },
  [ListingTabs.review]: {
    name: '待审核',
    lacks: '待审核服务',
    load: query => productList({ ...query, status: ListingStatus.inReview }),
    remove,
    buttons: () => [
      { label: '删除', action: 'delete' },
      { label: '编辑', action: 'edit', primary: true },
    ],
  },
  [ListingTabs.drafts]: {
    name: '草稿',
    lacks: '草稿',
    async load({ keyword: keyWord, page, limit }) {
      const { data, ...answer } = await productDrafts({ keyWord, page, limit })
      const rows = (data?.data ?? []).map(draft => ({
        ...draft,
        productName: draft.productName === 'null' ? '' : draft.productName,
        productImage: draftPicture(draft.productImage),
      }))
      return { ...answer, data: data && { ...data, data: rows } }
    },
    remove: id => productDraftsDelete({ id }),
    buttons: () => [
      { label: '删除', action: 'delete' },
      { label: '编辑', action: 'edit', primary: true },
    ],
  },
  [ListingTabs.delisted]: {
    name: '已下架',
    lacks: '已下架服务',
    load: query => delistedProductsList(query),
    remove,
    buttons: ({ delistingType }, viewer) => [
      ...unlessForeign({ label: '删除', action: 'delete' }, viewer),
      ...unlessForeign({ label: '编辑', action: 'edit' }, viewer),
      ...(delistingType === DelistingType.forGood ? [] : [{ label: '上架', action: 'putOn' as const, primary: true }]),
    ],
  },
  [ListingTabs.executed]: {
    name: '负责的服务',
    lacks: '负责的服务',
    opens: true,
    load: query => executeProductsList({ ...query, status: ListingStatus.onSale }),
  },
}

/** Returns what the list shows about the state of a product: the progress of its review, or why it is off sale. */
export function describeProductState(kind: number, { auditStatus, auditReason, delistingType, ...row }: ListedProduct) {
  if (kind === ListingTabs.delisted)
    return {
      text: row.delistingTypeDesc ?? '',
      look: 'text-second',
      ask: delistingType === DelistingType.withoutReason ? '' : '下架原因',
      reason: row.delistingReason,
    }
  if (kind !== ListingTabs.review) return undefined
  if (auditStatus === AuditStatus.refused)
    return { text: '审核失败', look: 'text-danger', ask: '失败原因', reason: auditReason }
  return auditStatus === AuditStatus.running
    ? { text: '审核中', look: 'text-second', ask: '', reason: '' }
    : { text: '审核通过', look: 'text-ok', ask: '', reason: '' }
}
