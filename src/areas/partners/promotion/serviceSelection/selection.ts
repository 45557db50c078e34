import { PROFESSIONAL_SERVICE_TYPE } from '@/areas/partners/promotion/promotedService'
import type { ProductSelectionQuery } from '@/api/partners/members'

/** The conditions by which services are filtered. An empty text means that there is no condition. */
export type ServiceFilter = Pick<
  ProductSelectionQuery,
  'dataType' | 'minPrice' | 'maxPrice' | 'minCommissionRate' | 'maxCommissionRate' | 'salesVolume' | 'star'
>
export const createEmptyServiceFilter = (): ServiceFilter => ({
  dataType: PROFESSIONAL_SERVICE_TYPE,
  minPrice: '',
  maxPrice: '',
  minCommissionRate: '',
  maxCommissionRate: '',
  salesVolume: '',
  star: 0,
})
