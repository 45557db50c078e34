import { PROFESSIONAL } from '@/areas/partners/promotion/promotedService'
import type { ProductSelectionQuery } from '@/api/partners/members'

/** What the filter of the selection sets; an empty text is no condition. */
export type SelectionRange = Pick<
  ProductSelectionQuery,
  'dataType' | 'minPrice' | 'maxPrice' | 'minCommissionRate' | 'maxCommissionRate' | 'salesVolume' | 'star'
>
export const wholeSelection = (): SelectionRange => ({
  dataType: PROFESSIONAL,
  minPrice: '',
  maxPrice: '',
  minCommissionRate: '',
  maxCommissionRate: '',
  salesVolume: '',
  star: 0,
})
