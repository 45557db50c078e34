import { expect, it } from 'vitest'
import type { ProductCategory, ProductEditRecord } from '@/api/shop/product'
import { toUploadedFile } from '@/components/media/mediaItems'
import { toChosenCategory, createEmptyListing, type Listing } from '@/areas/shop/products/productForm/listing'
import {
  draftToListing,
  productToListing,
  listingToDraft,
  listingToRequest,
} from '@/areas/shop/products/productForm/listingRecords'
import { findListingProblem } from '@/areas/shop/products/productForm/listingProblem'
import { isValidTitle } from '@/areas/shop/products/productForm/textRules'
import { UploadStatus } from '@/services/files/upload'

const top: ProductCategory = { id: 11, title: '设计', haveChild: true }
const subcategory: ProductCategory = { id: 121, title: '包装', property: '1,2' }
const subcategoryWithVariants: ProductCategory = { ...subcategory, isManySpecification: true }
const full = (changes: Partial<Listing> = {}): Listing => ({
  ...createEmptyListing(),
  publishName: '包装设计',
  describe: '含三稿',
  uploadList: [toUploadedFile('https://oss/a.png'), toUploadedFile('https://oss/b.png')],
  typeAndValuation: toChosenCategory(top, subcategory),
  delivery: { checkedId: 1, freight: '12', way: '', mailbox: '' },
  sizeAndPrice: { price: '100', inventory: '5', code: '' },
  executor: { id: 7, name: '周慕云' },
  ...changes,
})
const withDelivery = (changes: Partial<Listing['delivery']>) => ({ delivery: { ...full().delivery, ...changes } })
const withPrice = (changes: Partial<Listing['sizeAndPrice']>) => ({
  sizeAndPrice: { ...full().sizeAndPrice, ...changes },
})
const commission = (commissionIndex: 1 | 2, figure: string) => ({
  checked: true,
  commissionIndex,
  commissionAmount: commissionIndex === 1 ? figure : '',
  commissionPercentage: commissionIndex === 2 ? figure : '',
})
const withDiscount = (type: 1 | 2, least: string, value: string) => ({
  favorableBox: {
    ...createEmptyListing().favorableBox,
    ...(type === 1 ? { piece: least, discount: value } : { satisfy: least, subtract: value }),
    checked: true,
    type,
  },
})
const unfinishedUpload = toUploadedFile('tmp/c.png', { status: UploadStatus.uploading })

it.each<[text: string, anchor: string | undefined, changes: Partial<Listing>]>([
  ['请输入服务商品标题!', 'publishName', { publishName: '  ', describe: '' }],
  ['请输入服务商品描述!', 'describe', { describe: '', uploadList: [] }],
  ['请上传至少一张，最多9张照片!', 'uploadList', { uploadList: [], typeAndValuation: undefined }],
  ['视频正在上传中，请稍等~', undefined, { uploadList: [unfinishedUpload, { ...unfinishedUpload, isVideo: true }] }],
  ['图片正在上传中，请稍等~', undefined, { uploadList: [unfinishedUpload] }],
  ['合同正在上传中，请稍等~', undefined, { serviceContracts: [unfinishedUpload] }],
  ['请选择服务分类', 'typeAndValuation', { typeAndValuation: undefined }],
  ['请选择交付方式!', 'wayList', withDelivery({ freight: '' })],
  ['请输入运费!', 'wayList', withDelivery({ freight: '', way: '1' })],
  ['运费最少为0元，最多9999元', 'wayList', withDelivery({ freight: '-5' })],
  ['运费最少为0元，最多9999元', 'wayList', withDelivery({ freight: '10000', way: '1' })],
  ['请添加商品规格', 'specificationInfo', { typeAndValuation: toChosenCategory(top, subcategoryWithVariants) }],
  ['请输入有效价格', 'price', withPrice({ price: '0' })],
  ['请输入库存', 'inventory', withPrice({ inventory: '' })],
  ['编码只能输入英文字母或数字组合', 'code', withPrice({ code: 'A-1' })],
  ['请选择服务商!', 'executor', { executor: { id: '', name: '' } }],
  ['负责人提成的百分比范围为1%-50%', 'facilitatorList', { executorShare: commission(2, '51') }],
  ['负责人提成的固定提成取值范围为最低价格的1%-50%', 'facilitatorList', { executorShare: commission(1, '0.99') }],
  ['负责人提成的固定提成取值范围为最低价格的1%-50%', 'facilitatorList', { executorShare: commission(1, '50.01') }],
  ['请设置满多少件打折', 'favorableBox', withDiscount(1, '', '8')],
  ['满件折扣中的折扣最好在5-9.9之间', 'favorableBox', withDiscount(1, '2', '4.9')],
  ['满减折扣中的减免金额最低0.01', 'favorableBox', withDiscount(2, '100', '-5')],
  ['满减折扣中的订单金额必须大于减免金额', 'favorableBox', withDiscount(2, '100', '100.01')],
  ['佣金比例最大值80%，最小值为0', 'commissionList', { promotion: commission(2, '81') }],
  ['固定佣金最小值为0，最大值不能高于您设置的最低价格100', 'commissionList', { promotion: commission(1, '100.01') }],
])('reports "%s" at the field %s', (text, field, changes) => {
  expect(findListingProblem(full(changes))).toMatchObject({ text, ...(field && { field }) })
})

it('accepts a product without an executor from a member of the team who does not own the shop', () => {
  const form = full({ executor: { id: '', name: '' } })
  expect(findListingProblem(form, { owner: false })).toBeUndefined()
  expect(listingToRequest(form).productExecutor.executorId).toBeNull()
})

it.each<Partial<Listing>>([
  {},
  withDelivery({ freight: '0' }),
  withDelivery({ checkedId: 2, freight: '' }),
  { executorShare: commission(1, '0.29'), ...withPrice({ price: '29' }) },
  { executorShare: commission(1, '50') },
  withDiscount(1, '2', '10'),
  withDiscount(2, '100', '100'),
  { promotion: commission(1, '100') },
  withPrice({ inventory: '0' }), // This variant is sold out.
])('accepts a product with %o', changes => {
  expect(findListingProblem(full(changes))).toBeUndefined()
})

/** Returns the product as the platform would return it after saving. */
function stored(form: Listing): ProductEditRecord {
  const {
    images,
    video,
    serviceContracts: _none,
    discount,
    productExecutor,
    categoryId: _id,
    ...rest
  } = listingToRequest(form)
  const { discountValue, type } = discount
  return {
    ...rest,
    productName: rest.productName!,
    freight: rest.freight === null ? null : Number(rest.freight),
    categories: [[{ ...top, isChecked: true }], [{ ...subcategory, isChecked: true }]],
    images: images.map(({ src, name }) => ({ name, url: src })),
    video: video.src ? { url: video.src, name: video.name, id: 3 } : null,
    ...discount,
    discountValue: type === 1 && discountValue ? Number(discountValue) * 10 : discountValue,
    executorId: productExecutor.executorId,
    executorName: '周慕云',
    executorCommissionAmount: productExecutor.commissionAmount,
    executorCommissionPercentage: productExecutor.commissionPercentage,
    fixedCommission: !!productExecutor.commissionAmount,
  }
}
const video = toUploadedFile('https://oss/v.mp4', { name: '', isVideo: true })
const rows: Partial<Listing>[] = [
  ...[
    withDelivery({}),
    withDelivery({ checkedId: 2, freight: '' }),
    withDelivery({ way: '3' }),
    withDelivery({ checkedId: '', freight: '', way: '4' }),
  ],
  ...[withDiscount(1, '2', '8.5'), withDiscount(2, '100', '10')],
  // one commission is an amount, the other a percentage
  { executorShare: commission(1, '10'), promotion: commission(2, '5') },
  { executorShare: commission(2, '10'), promotion: commission(1, '5') },
  { uploadList: [video, ...full().uploadList], isPublic: false },
  withPrice({ inventory: '0' }),
]
it.each(rows)('a draft and a saved product open with the same values again: %o', changes => {
  const sent = listingToRequest(full(changes))
  const draft = JSON.parse(JSON.stringify(listingToDraft(full(changes))))
  expect(listingToRequest(draftToListing(draft, toChosenCategory(top, subcategory)))).toEqual(sent)
  const reopened = listingToRequest(productToListing(stored(full(changes))))
  expect({ ...reopened, images: reopened.images.map(({ name, src }) => ({ name, src })) }).toEqual(sent)
})
it('a draft with empty fields opens with the same fields empty', () => {
  const form = { ...createEmptyListing(), delivery: { ...createEmptyListing().delivery, checkedId: 1 as const } }
  expect(listingToDraft(form)).toMatchObject({ typeId: '', sonTypeId: '', freight: '' })
  expect(draftToListing(listingToDraft(form)).delivery).toEqual(form.delivery)
})

it.each([
  ['包装设计', true],
  ['设计/2稿', true],
  ['logo3', true],
  ['logo', false],
  ['2026', false],
  ['好！', false],
])('"%s" is allowed as a title: %s', (title, fits) => {
  expect(isValidTitle(title)).toBe(fits)
})
