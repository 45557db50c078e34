import { openPage, pageUrl } from '@/utils/pages/page'

/** Red packets of this category are for the shop of one card. */
const CATEGORY = 10256
const CARD = 323

/** Goes where a red packet can be spent. */
export const spend = ({ useCategoryId }: { useCategoryId: string | number }) =>
  openPage(
    Number(useCategoryId) === CATEGORY
      ? pageUrl('/pages_card/myCard/cardDetail/index', { userId: CARD, tab: 'shopList' })
      : pageUrl('/pages_first_one/lookForConnections/lookForConnections'),
  )
