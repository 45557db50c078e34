import type { ProductPublishRequest, ProductTag } from '@/api/product'
import { handover } from '@/utils/handover'
import { toRequest, type Listing } from './listing'

/** A product as the form would publish it, with the look of its category and its tags. */
export interface ProductPreviewRecord extends ProductPublishRequest {
  style: string | number
  tags: ProductTag[]
}
export const toPreview = (form: Listing): ProductPreviewRecord => ({
  ...toRequest(form),
  style: form.typeAndValuation?.topId ?? '',
  tags: [...(form.wayList.checkedId === 2 ? [{ type: 3, name: '包邮' }] : []), { type: 6, name: '七天无理由' }],
})
/** Read once by the preview. */
export const dataInfo = handover<ProductPreviewRecord>('dataInfo')
