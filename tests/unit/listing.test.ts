import { expect, it } from 'vitest'
import type { ProductCategory, ProductEditRecord } from '@/api/shop/product'
import { storedFile } from '@/components/media/mediaItems'
import { toChosenCategory, emptyListing, type Listing } from '@/areas/shop/products/productForm/listing'
import { fromDraft, fromRecord, toDraft, toRequest } from '@/areas/shop/products/productForm/listingRecords'
import { firstProblem } from '@/areas/shop/products/productForm/listingProblem'
import { isTitle } from '@/areas/shop/products/productForm/textRules'
import { UploadStatus } from '@/services/files/upload'

const top: ProductCategory = { id: 11, title: '设计', haveChild: true }
const son: ProductCategory = { id: 121, title: '包装', property: '1,2' }
const several: ProductCategory = { ...son, isManySpecification: true }
const full = (changes: Partial<Listing> = {}): Listing => ({
  ...emptyListing(),
  publishName: '包装设计',
  describe: '含三稿',
  uploadList: [storedFile('https://oss/a.png'), storedFile('https://oss/b.png')],
  typeAndValuation: toChosenCategory(top, son),
  delivery: { checkedId: 1, freight: '12', way: '', mailbox: '' },
  sizeAndPrice: { price: '100', inventory: '5', code: '' },
  executor: { id: 7, name: '周慕云' },
  ...changes,
})
const ways = (changes: Partial<Listing['delivery']>) => ({ delivery: { ...full().delivery, ...changes } })
const sku = (changes: Partial<Listing['sizeAndPrice']>) => ({ sizeAndPrice: { ...full().sizeAndPrice, ...changes } })
const share = (commissionIndex: 1 | 2, figure: string) => ({
  checked: true,
  commissionIndex,
  commissionAmount: commissionIndex === 1 ? figure : '',
  commissionPercentage: commissionIndex === 2 ? figure : '',
})
const off = (type: 1 | 2, least: string, value: string) => ({
  favorableBox: {
    ...emptyListing().favorableBox,
    ...(type === 1 ? { piece: least, discount: value } : { satisfy: least, subtract: value }),
    checked: true,
    type,
  },
})
const onItsWay = storedFile('tmp/c.png', { status: UploadStatus.uploading })

it.each<[text: string, anchor: string | undefined, changes: Partial<Listing>]>([
  ['请输入服务商品标题!', 'publishName', { publishName: '  ', describe: '' }],
  ['请输入服务商品描述!', 'describe', { describe: '', uploadList: [] }],
  ['请上传至少一张，最多9张照片!', 'uploadList', { uploadList: [], typeAndValuation: undefined }],
  ['视频正在上传中，请稍等~', undefined, { uploadList: [onItsWay, { ...onItsWay, isVideo: true }] }],
  ['图片正在上传中，请稍等~', undefined, { uploadList: [onItsWay] }],
  ['合同正在上传中，请稍等~', undefined, { serviceContracts: [onItsWay] }],
  ['请选择服务分类', 'typeAndValuation', { typeAndValuation: undefined }],
  ['请选择交付方式!', 'wayList', ways({ freight: '' })],
  ['请输入运费!', 'wayList', ways({ freight: '', way: '1' })],
  ['运费最少为0元，最多9999元', 'wayList', ways({ freight: '-5' })],
  ['运费最少为0元，最多9999元', 'wayList', ways({ freight: '10000', way: '1' })],
  ['请添加商品规格', 'specificationInfo', { typeAndValuation: toChosenCategory(top, several) }],
  ['请输入有效价格', 'price', sku({ price: '0' })],
  ['请输入库存', 'inventory', sku({ inventory: '' })],
  ['编码只能输入英文字母或数字组合', 'code', sku({ code: 'A-1' })],
  ['请选择服务商!', 'executor', { executor: { id: '', name: '' } }],
  ['负责人提成的百分比范围为1%-50%', 'facilitatorList', { executorShare: share(2, '51') }],
  ['负责人提成的固定提成取值范围为最低价格的1%-50%', 'facilitatorList', { executorShare: share(1, '0.99') }],
  ['负责人提成的固定提成取值范围为最低价格的1%-50%', 'facilitatorList', { executorShare: share(1, '50.01') }],
  ['请设置满多少件打折', 'favorableBox', off(1, '', '8')],
  ['满件折扣中的折扣最好在5-9.9之间', 'favorableBox', off(1, '2', '4.9')],
  ['满减折扣中的减免金额最低0.01', 'favorableBox', off(2, '100', '-5')],
  ['满减折扣中的订单金额必须大于减免金额', 'favorableBox', off(2, '100', '100.01')],
  ['佣金比例最大值80%，最小值为0', 'commissionList', { promotion: share(2, '81') }],
  ['固定佣金最小值为0，最大值不能高于您设置的最低价格100', 'commissionList', { promotion: share(1, '100.01') }],
])('says "%s" at %s', (text, field, changes) => {
  expect(firstProblem(full(changes))).toMatchObject({ text, ...(field && { field }) })
})

it('leaves it to the platform who carries out what a member offers', () => {
  const form = full({ executor: { id: '', name: '' } })
  expect(firstProblem(form, { owner: false })).toBeUndefined()
  expect(toRequest(form).productExecutor.executorId).toBeNull()
})

it.each<Partial<Listing>>([
  {},
  ways({ freight: '0' }),
  ways({ checkedId: 2, freight: '' }),
  { executorShare: share(1, '0.29'), ...sku({ price: '29' }) },
  { executorShare: share(1, '50') },
  off(1, '2', '10'),
  off(2, '100', '100'),
  { promotion: share(1, '100') },
  sku({ inventory: '0' }), // sold out
])('lets %o pass', changes => {
  expect(firstProblem(full(changes))).toBeUndefined()
})

/** As the backend gives a product back. */
function stored(form: Listing): ProductEditRecord {
  const {
    images,
    video,
    serviceContracts: _none,
    discount,
    productExecutor,
    categoryId: _id,
    ...rest
  } = toRequest(form)
  const { discountValue, type } = discount
  return {
    ...rest,
    productName: rest.productName!,
    freight: rest.freight === null ? null : Number(rest.freight),
    categories: [[{ ...top, isChecked: true }], [{ ...son, isChecked: true }]],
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
const video = storedFile('https://oss/v.mp4', { name: '', isVideo: true })
const rows: Partial<Listing>[] = [
  ...[
    ways({}),
    ways({ checkedId: 2, freight: '' }),
    ways({ way: '3' }),
    ways({ checkedId: '', freight: '', way: '4' }),
  ],
  ...[off(1, '2', '8.5'), off(2, '100', '10')],
  // each commission keeps its own kind
  { executorShare: share(1, '10'), promotion: share(2, '5') },
  { executorShare: share(2, '10'), promotion: share(1, '5') },
  { uploadList: [video, ...full().uploadList], isPublic: false },
  sku({ inventory: '0' }),
]
it.each(rows)('gives back %o', changes => {
  const sent = toRequest(full(changes))
  const draft = JSON.parse(JSON.stringify(toDraft(full(changes))))
  expect(toRequest(fromDraft(draft, toChosenCategory(top, son)))).toEqual(sent)
  const again = toRequest(fromRecord(stored(full(changes))))
  expect({ ...again, images: again.images.map(({ name, src }) => ({ name, src })) }).toEqual(sent)
})
it('keeps an unfinished draft unfinished', () => {
  const form = { ...emptyListing(), delivery: { ...emptyListing().delivery, checkedId: 1 as const } }
  expect(toDraft(form)).toMatchObject({ typeId: '', sonTypeId: '', freight: '' })
  expect(fromDraft(toDraft(form)).delivery).toEqual(form.delivery)
})

it.each([
  ['包装设计', true],
  ['设计/2稿', true],
  ['logo3', true],
  ['logo', false],
  ['2026', false],
  ['好！', false],
])('%s as a title: %s', (title, fits) => {
  expect(isTitle(title)).toBe(fits)
})
