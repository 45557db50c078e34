import { type ExecutorCommission, getProductsExecutorCommissions, offSale, onSale } from '@/api/shop/product'
import { confirm } from '@/utils/pages/confirm'
import { changeInventoryIds, changePriceIds } from '@/store/handovers'
import { openPage, pageUrl } from '@/utils/pages/page'
import type { ApiResponse } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { tell, toast } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'
import { listingKinds, ListingTabs, type ListedProduct, type ListingAction, type Viewer } from './listingKinds'
import { pinProduct } from '@/services/shops/listedProduct'
import { sameId, type Id } from '@/utils/text/id'

/** What a seller can do to a product in his lists. `changed` runs when the list is outdated; `share` opens the sheet for the executor's share. */
export function useListing(
  { kind, userId, viewer }: { kind: number; userId: Id; viewer: () => Viewer },
  changed: () => unknown,
  share: (row: ListedProduct, commission: ExecutorCommission) => void,
) {
  const { run } = useBusy()

  /** Sends a change. If the answer is lost the change may be made all the same, so that the list loads again. */
  const sent = (send: () => Promise<ApiResponse>) =>
    covered(send).catch(async (lost: unknown) => {
      await changed()
      throw lost
    })
  /** Asks before it sends a change, and once more after each refusal. */
  async function confirmed(what: string, send: () => Promise<ApiResponse>) {
    while (await confirm(`确定${what}该服务吗?`)) {
      const answer = await sent(send)
      if (answer.code === 200) return done(what)
      tell(answer)
    }
  }
  function done(what: string) {
    toast(`${what}成功`)
    return changed()
  }
  /** Opens the editor of prices or stocks, on behalf of the member whose list this is, else of the product's executor. */
  function openEditor(page: 'price' | 'inventory', { id, executorId }: ListedProduct) {
    const ids = page === 'price' ? changePriceIds : changeInventoryIds
    ids.put([id])
    const other = executorId && !sameId(executorId, viewer().userId) ? executorId : undefined
    return openPage(pageUrl(`/pages_potential_stores/editShopInfo/${page}`, { userId: userId || other }))
  }
  const publish = (query: { editId?: Id; draftId?: Id; copy?: boolean }) =>
    openPage(pageUrl('/pages_shop/publish/publish', { ...query, back: true }))

  const actions: Record<ListingAction, (row: ListedProduct) => unknown> = {
    price: row => openEditor('price', row),
    stock: row => openEditor('inventory', row),
    takeOff: ({ id }) => confirmed('下架', () => offSale({ productId: [id], userId })),
    delete: ({ id }) => confirmed('删除', () => listingKinds[kind]!.remove!(id, userId)),
    async putOn({ id }) {
      const answer = await sent(() => onSale({ productId: [id], userId }))
      if (answer.code !== 200) throw answer
      return done('上架')
    },
    edit: ({ id }) => publish(kind === ListingTabs.drafts ? { draftId: id } : { editId: id }),
    copy: ({ id }) => publish({ editId: id, copy: true }),
    data: ({ id }) => openPage(pageUrl('/pages_shop/shopDataDetails/shopDataDetails', { id })),
    async pin({ id, topId }) {
      await pinProduct(id, !topId)
      return changed()
    },
    async commission(row) {
      const answer = await covered(() => getProductsExecutorCommissions({ productId: [row.id], userId }))
      if (answer.code !== 200) throw answer
      const [commission] = answer.data ?? []
      if (!commission) throw '您没有设置佣金，可编辑商品设置佣金'
      share(row, commission)
    },
  }
  return { act: (action: ListingAction, row: ListedProduct) => run(async () => void (await actions[action](row))) }
}
