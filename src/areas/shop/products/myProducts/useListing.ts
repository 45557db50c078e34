import { type ExecutorCommission, getProductsExecutorCommissions, offSale, onSale } from '@/api/shop/product'
import { confirm } from '@/utils/pages/confirm'
import { productsWithNewStock, productsWithNewPrice } from '@/store/handovers'
import { openPage, pageUrl } from '@/utils/pages/page'
import { accepted, type ApiResponse } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser, toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { listingKinds, ListingTabs, type ListedProduct, type ListingAction, type ListingViewer } from './listingKinds'
import { pinProduct } from '@/services/shops/listedProduct'
import { sameId, type Id } from '@/utils/text/id'

/**
 * The actions of a seller on the products in his lists. `drop` removes a product from its list. `openCommission` opens the sheet for the
 * commission of the member who provides the service.
 */
export function useListingActions(
  { kind, userId, viewer }: { kind: number; userId: Id; viewer: () => ListingViewer },
  drop: (row: ListedProduct) => void,
  openCommission: (row: ListedProduct, commission: ExecutorCommission) => void,
) {
  const { run } = useBusy()

  function leaveList(row: ListedProduct, actionName: string) {
    drop(row)
    toast(`${actionName}成功`)
  }
  /** Takes a product out of its list after the user has confirmed it. When the platform refuses the change, the user is asked again. */
  async function confirmAndSend(row: ListedProduct, actionName: string, send: () => Promise<ApiResponse>) {
    while (await confirm({ title: '提示', message: `确定${actionName}该服务吗?`, about: row.productName })) {
      const answer = await withLoadingCover(send)
      if (answer.code === 200) return leaveList(row, actionName)
      tellUser(answer)
    }
  }
  /**
   * Opens the page that changes a product's prices or stocks. If the list belongs to another member, or another member provides the
   * service, that page makes the changes in this member's name.
   */
  function openEditor(page: 'price' | 'inventory', { id, executorId }: ListedProduct) {
    const ids = page === 'price' ? productsWithNewPrice : productsWithNewStock
    ids.put([id])
    const otherExecutor = executorId && !sameId(executorId, viewer().userId) ? executorId : undefined
    return openPage(pageUrl(`/pages_potential_stores/editShopInfo/${page}`, { userId: userId || otherExecutor }))
  }
  const publish = (query: { editId?: Id; draftId?: Id; copy?: boolean }) =>
    openPage(pageUrl('/pages_shop/publish/publish', { ...query, back: true }))

  const actions: Record<ListingAction, (row: ListedProduct) => unknown> = {
    price: row => openEditor('price', row),
    stock: row => openEditor('inventory', row),
    takeOff: row => confirmAndSend(row, '下架', () => offSale({ productId: [row.id], userId })),
    delete: row => confirmAndSend(row, '删除', () => listingKinds[kind]!.remove!(row.id, userId)),
    async putOn(row) {
      await accepted(withLoadingCover(() => onSale({ productId: [row.id], userId })))
      leaveList(row, '上架')
    },
    edit: ({ id }) => publish(kind === ListingTabs.drafts ? { draftId: id } : { editId: id }),
    copy: ({ id }) => publish({ editId: id, copy: true }),
    data: ({ id }) => openPage(pageUrl('/pages_shop/shopDataDetails/shopDataDetails', { id })),
    pin: ({ id, topId }) => pinProduct(id, !topId),
    async commission(row) {
      const answer = await withLoadingCover(() => getProductsExecutorCommissions({ productId: [row.id], userId }))
      if (answer.code !== 200) throw answer
      const [commission] = answer.data ?? []
      if (!commission) throw new Error('您没有设置佣金，可编辑商品设置佣金')
      openCommission(row, commission)
    },
  }
  return { act: (action: ListingAction, row: ListedProduct) => run(async () => void (await actions[action](row))) }
}
