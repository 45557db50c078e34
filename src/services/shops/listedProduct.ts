import { OfferType, productTop } from '@/api/shop/product'
import { failWith } from '@/utils/calls/reportFault'
import { pageUrl } from '@/utils/pages/page'
import { withLoadingCover } from '@/utils/state/loadingCover'
import type { Id } from '@/utils/text/id'

/** Pins a product to the top of the user's list, or unpins it. */
export async function pinProduct(productId: Id, isTop: boolean) {
  const answer = await withLoadingCover(() => productTop({ productId, isTop })).catch(
    failWith(`${isTop ? '置顶' : '取消置顶'}失败，请稍后再试~`),
  )
  if (answer.code !== 200) throw answer
}

/** Returns the address of the page that shows a product as buyers see it. */
export const productPageUrl = (productId: Id) =>
  pageUrl('/pages_potential_stores/preview/preview', { buyId: productId, type: OfferType.own })
