import {
  findExecutorCommissionProblem,
  findDiscountProblem,
  findPromotionCommissionProblem,
  isWithin,
} from '@/areas/shop/services/offer'
import type { FormProblem } from '@/utils/pages/useFormCheck'
import { Freight, getSpecifications, isUploading, isVideo, type DeliveryWays, type Listing } from './listing'

/** `isFolded`: the field with the problem belongs to the optional settings, which the form hides at first. */
type ListingProblem = FormProblem & { isFolded?: boolean }

export const findFreightProblem = ({ checkedId, freight }: DeliveryWays) => {
  if (checkedId !== Freight.charged) return ''
  if (freight === '') return '请填写运费'
  return isWithin(freight, 0, 9999) ? '' : '运费最少为0元，最多9999元'
}

/** Returns a message while files are still uploading: then neither a product nor a draft can be sent. */
export function findUploadProblem({ uploadList, serviceContracts }: Listing) {
  const running = uploadList.filter(isUploading)
  if (running.some(isVideo)) return '视频正在上传中，请稍等~'
  if (running.length) return '图片正在上传中，请稍等~'
  return serviceContracts.some(isUploading) ? '合同正在上传中，请稍等~' : ''
}

/**
 * Returns the first problem that keeps the form from being published, or undefined. A preview needs neither finished uploads nor a way of
 * delivery. Only the owner of the shop must choose the member who provides the service.
 */
export function findListingProblem(
  form: Listing,
  { forPreview = false, owner = true } = {},
): ListingProblem | undefined {
  const { uploadList, typeAndValuation: category, delivery, specification, sizeAndPrice } = form
  const { price, inventory, code } = sizeAndPrice
  const { checkedId, freight, way } = delivery
  const lowestPrice = Math.min(...getSpecifications(form).skus.map(sku => Number(sku.price)))
  const hasNoSpecification = !specification
  const uploadFault = forPreview ? '' : findUploadProblem(form)
  const needsDelivery = !forPreview && !!category?.property.length
  const lacksFreight = checkedId === Freight.charged && freight === ''

  const checks: [isBroken: unknown, text: string, field?: string][] = [
    [!form.publishName.trim(), '请输入服务商品标题!', 'publishName'],
    [!form.describe, '请输入服务商品描述!', 'describe'],
    [!uploadList.length, '请上传至少一张，最多9张照片!', 'uploadList'],
    [uploadFault, uploadFault],
    [!category, '请选择服务分类', 'typeAndValuation'],
    [needsDelivery && !way && (!checkedId || lacksFreight), '请选择交付方式!', 'wayList'],
    [needsDelivery && lacksFreight, '请输入运费!', 'wayList'],
    [needsDelivery && findFreightProblem(delivery), findFreightProblem(delivery), 'wayList'],
    [hasNoSpecification && category?.isManySpecification, '请添加商品规格', 'specificationInfo'],
    [hasNoSpecification && !isWithin(price, 0.01, 1e8), '请输入有效价格', 'price'],
    [hasNoSpecification && (inventory === '' || !(Number(inventory) >= 0)), '请输入库存', 'inventory'],
    [hasNoSpecification && /[^A-Za-z0-9]/.test(code), '编码只能输入英文字母或数字组合', 'code'],
  ]
  const failed = checks.find(([isBroken]) => isBroken)
  if (failed) return { text: failed[1], field: failed[2] }
  const settings: [field: string, text: string][] = [
    ['executor', owner && !form.executor.id ? '请选择服务商!' : ''],
    ['facilitatorList', findExecutorCommissionProblem(form.executorShare, lowestPrice)],
    ['favorableBox', findDiscountProblem(form.favorableBox)],
    ['commissionList', findPromotionCommissionProblem(form.promotion, lowestPrice)],
  ]
  const [field, text] = settings.find(([, text]) => text) ?? []
  return text ? { text, field, isFolded: true } : undefined
}
