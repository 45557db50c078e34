import { executorProblem, offerProblem, promotionProblem, within } from '@/areas/shop/services/offer'
import type { Problem } from '@/utils/pages/useProblems'
import { Freight, getSpecifications, isRunning, isVideo, type DeliveryWays, type Listing } from './listing'

/** `isFolded`: its field is one of those that the form keeps folded away. */
type ListingProblem = Problem & { isFolded?: boolean }

export const freightProblem = ({ checkedId, freight }: DeliveryWays) => {
  if (checkedId !== Freight.charged) return ''
  if (freight === '') return '请填写运费'
  return within(freight, 0, 9999) ? '' : '运费最少为0元，最多9999元'
}

/** Neither a product nor a draft goes out with files that are still on their way. */
export function uploadProblem({ uploadList, serviceContracts }: Listing) {
  const running = uploadList.filter(isRunning)
  if (running.some(isVideo)) return '视频正在上传中，请稍等~'
  if (running.length) return '图片正在上传中，请稍等~'
  return serviceContracts.some(isRunning) ? '合同正在上传中，请稍等~' : ''
}

/** The first thing that keeps the form from being published. For a preview, uploads and delivery ways do not matter; only the shop's owner chooses who carries it out. */
export function firstProblem(form: Listing, { forPreview = false, owner = true } = {}): ListingProblem | undefined {
  const { uploadList, typeAndValuation: category, delivery, specification, sizeAndPrice } = form
  const { price, inventory, code } = sizeAndPrice
  const { checkedId, freight, way } = delivery
  const least = Math.min(...getSpecifications(form).skus.map(sku => Number(sku.price)))
  const single = !specification
  const onItsWay = forPreview ? '' : uploadProblem(form)
  const posted = !forPreview && !!category?.property.length
  const noFreight = checkedId === Freight.charged && freight === ''

  const checks: [broken: unknown, text: string, field?: string][] = [
    [!form.publishName.trim(), '请输入服务商品标题!', 'publishName'],
    [!form.describe, '请输入服务商品描述!', 'describe'],
    [!uploadList.length, '请上传至少一张，最多9张照片!', 'uploadList'],
    [onItsWay, onItsWay],
    [!category, '请选择服务分类', 'typeAndValuation'],
    [posted && !way && (!checkedId || noFreight), '请选择交付方式!', 'wayList'],
    [posted && noFreight, '请输入运费!', 'wayList'],
    [posted && freightProblem(delivery), freightProblem(delivery), 'wayList'],
    [single && category?.isManySpecification, '请添加商品规格', 'specificationInfo'],
    [single && !within(price, 0.01, 1e8), '请输入有效价格', 'price'],
    [single && (inventory === '' || !(Number(inventory) >= 0)), '请输入库存', 'inventory'],
    [single && /[^A-Za-z0-9]/.test(code), '编码只能输入英文字母或数字组合', 'code'],
  ]
  const found = checks.find(([broken]) => broken)
  if (found) return { text: found[1], field: found[2] }
  const settings: [field: string, text: string][] = [
    ['executor', owner && !form.executor.id ? '请选择服务商!' : ''],
    ['facilitatorList', executorProblem(form.executorShare, least)],
    ['favorableBox', offerProblem(form.favorableBox)],
    ['commissionList', promotionProblem(form.promotion, least)],
  ]
  const [field, text] = settings.find(([, text]) => text) ?? []
  return text ? { text, field, isFolded: true } : undefined
}
