// Creates the products of shops: both the sample products and the products that sellers publish.
import { type ProductPublishRequest, TagType } from '@/api/shop/product'
import { now } from '../clock'
import { positionOfCity, cityNamed } from '../home/cities'
import type { Service } from './catalogue'
import { findCategoryByProductName } from './categorySettings'

const FREE_DELIVERY = TagType.freeOfFreight
export const createService = (
  record: ProductPublishRequest,
  more: Pick<Service, 'productId' | 'storeId' | 'category' | 'city'> & Partial<Service>,
): Service => ({
  sold: 0,
  createTime: now(),
  ...more,
  name: record.productName ?? '',
  image: record.images[0]?.src ?? '',
  price: Math.min(...record.skus.map(({ price }) => price)),
  about: record.detailedDescription,
  tags: [
    ...(record.freight === null && record.deliveryMethod.includes('2') ? [{ type: FREE_DELIVERY, name: '包邮' }] : []),
    ...(more.tags ?? []).filter(({ type }) => type !== FREE_DELIVERY),
  ],
  record,
})

/**
 * How the services of a category are delivered: 1 by e-mail, 2 by post, 3 in person (线下联系), 4 by phone. Categories that aren't listed have
 * 4.
 */
const deliveryByCategory: Record<string, string> = { 影像: '2,4', 设计: '1', 教育: '3' }
export function createSampleProduct(
  productName: string,
  cover: string,
  price: number,
  { category, city }: Pick<Service, 'category' | 'city'>,
  more: Partial<ProductPublishRequest> = {},
): ProductPublishRequest {
  const { code, pcode } = cityNamed(city)
  const [publishLatitude, publishLongitude] = positionOfCity(city)
  const deliveryMethod = deliveryByCategory[category] ?? '4'
  const { id: categoryId, isManySpecification } = findCategoryByProductName(productName)
  // in some categories, the app only saves products that have a specification
  const deliveryTime = isManySpecification ? [{ name: '交付时间', value: '3天' }] : []
  return {
    categoryId,
    productName,
    detailedDescription: `${productName}。\n下单后一个工作日内联系您确认需求，按约定时间交付，交付前可免费修改两次。`,
    images: [cover, cover.replace(/-\w+$/, '-teal')].map(name => ({ src: `/files/goods/${name}.png`, name })),
    video: { src: '', name: '' },
    serviceContracts: [{ src: '/files/server/服务合同.pdf', name: '服务合同.pdf' }],
    specifications: deliveryTime.map(({ name, value }) => ({ specification: name, options: [{ value }] })),
    skus: [{ price, stockNum: 36, sku: '', properties: deliveryTime }],
    deliveryMethod,
    freight: deliveryMethod.includes('2') ? 12 : null,
    isPublic: true,
    commissionAmount: null,
    commissionPercentage: 5,
    productExecutor: { executorId: null, commissionAmount: null, commissionPercentage: null },
    discount: { type: 1, discountValue: null, minSpend: null },
    publishAddress: `${city}中山北路581号`,
    publishProvince: pcode,
    publishCity: code,
    publishLatitude,
    publishLongitude,
    ...more,
  }
}
