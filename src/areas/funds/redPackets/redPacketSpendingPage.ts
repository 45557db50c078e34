import { openPage, pageUrl } from '@/utils/pages/page'

/**
 * Red packets of this category can only be spent in the shop of the user `SHOP_USER_ID`. His business card shows the products of this shop.
 */
const SINGLE_SHOP_CATEGORY = 10256
const SHOP_USER_ID = 323

/** Opens the page where this red packet can be spent. */
export const openRedPacketSpendingPage = ({ useCategoryId }: { useCategoryId: string | number }) =>
  openPage(
    Number(useCategoryId) === SINGLE_SHOP_CATEGORY
      ? pageUrl('/pages_card/myCard/cardDetail/index', { userId: SHOP_USER_ID, tab: 'shopList' })
      : pageUrl('/pages_first_one/lookForConnections/lookForConnections'),
  )
