import type {
  ProductCategory,
  ProductEditRecord,
  ProductPublishRequest,
  PublishPlace,
  SpecificationDraft,
} from '@/api/product'
import { frameOf, storedFile } from '@/components/MediaPicker/media'
import { UploadStatus, type UploadFileItem } from '@/services/upload'
import { offerProblem, toFen, within, type Commission, type Discount } from '@/utils/offer'

type Id = string | number
type Figure = string | number | null | undefined

/** The publishing form. Figures are texts as they were typed. */
export interface Listing {
  publishName: string
  describe: string
  /** Pictures in their order, and at most one video. */
  uploadList: UploadFileItem[]
  typeAndValuation?: ChosenCategory
  wayList: DeliveryWays
  place: PublishPlace
  /** The one SKU of a product without specifications. */
  sizeAndPrice: { price: string; inventory: string; code: string }
  specification?: SpecificationDraft
  /** Who carries it out, and his share of each sale. */
  myInfo: { id: Id; name: string }
  facilitatorList: Commission
  favorableBox: Discount
  /** For those who promote the product. */
  commissionList: Commission
  isPublic: boolean
  serviceContracts: UploadFileItem[]
}
export interface ChosenCategory {
  typeId: Id
  /** With the category above it. */
  showTitle: string
  /** Codes of the delivery ways that it allows. */
  property: string[]
  isManySpecification: boolean
  topId: Id
  sonTypeId?: Id
}
export interface DeliveryWays {
  /** By post: 1 for the seller's freight, 2 for free. */
  checkedId: 1 | 2 | ''
  freight: string
  /** 1 e-mail, 3 an offline contact or 4 phone. */
  way: string
  mailbox: string
}

export const emptyListing = (): Listing => ({
  publishName: '',
  describe: '',
  uploadList: [],
  wayList: { checkedId: '', freight: '', way: '', mailbox: '' },
  place: { publishAddress: '', publishLatitude: null, publishLongitude: null },
  sizeAndPrice: { price: '', inventory: '1', code: '' },
  myInfo: { id: '', name: '' },
  facilitatorList: { checked: false, commissionIndex: 1, commissionAmount: '', commissionPercentage: '' },
  favorableBox: { checked: false, type: 1, piece: '', discount: '', satisfy: '', subtract: '' },
  commissionList: { checked: false, commissionIndex: 2, commissionAmount: '', commissionPercentage: '' },
  isPublic: true,
  serviceContracts: [],
})
/** Nothing of it would be missed. */
export const isBlank = ({ publishName, describe, uploadList, typeAndValuation }: Listing) =>
  !publishName && !describe && !uploadList.length && !typeAndValuation

/** Something is set that the form keeps folded away. */
export const hasSettings = ({ facilitatorList, favorableBox, commissionList, serviceContracts }: Listing) =>
  [facilitatorList, favorableBox, commissionList].some(({ checked }) => checked) || serviceContracts.length > 0

export function chosenCategory(top: ProductCategory, son?: ProductCategory): ChosenCategory {
  const { id, property, isManySpecification } = son ?? top
  return {
    typeId: id,
    showTitle: son ? `${top.title}/${son.title}` : top.title,
    property: (property ?? '').split(',').filter(Boolean),
    isManySpecification: !!isManySpecification,
    topId: top.id,
    sonTypeId: son?.id,
  }
}
/** What a new category leaves to choose: its only way is chosen already. */
export const waysOf = ({ property }: ChosenCategory, before: DeliveryWays): DeliveryWays => ({
  ...before,
  checkedId: property.includes('2') ? before.checkedId || 1 : '',
  way: property.length === 1 && property[0] !== '2' ? property[0]! : '',
})

// --- what the backend takes ---
const isVideo = (item: UploadFileItem) => !!item.isVideo
const isRunning = ({ status }: UploadFileItem) => status !== UploadStatus.success
const nameInStorage = (path: string) => path.split('/').pop()!
const orNull = (wanted: boolean, figure: string) => (wanted && figure !== '' ? figure : null)

const commissionOf = ({ checked, commissionIndex, commissionAmount, commissionPercentage }: Commission) => ({
  commissionAmount: orNull(checked && commissionIndex === 1, commissionAmount),
  commissionPercentage: orNull(checked && commissionIndex === 2, commissionPercentage),
})
function discountOf({ checked, type, piece, discount, satisfy, subtract }: Discount) {
  const [minSpend, discountValue] = type === 1 ? [piece, discount] : [satisfy, subtract]
  return { type, minSpend: orNull(checked, minSpend), discountValue: orNull(checked, discountValue) }
}
/** What the backend knows about a picture goes back to it. */
const imageOf = (src: string, { path, image }: UploadFileItem) => ({
  name: nameInStorage(path),
  src,
  ...(image as object),
})
const imagesOf = (items: UploadFileItem[]) => [
  ...items.filter(item => isVideo(item) && !isRunning(item)).map(video => imageOf(frameOf(video.path), video)),
  ...items.filter(item => !isVideo(item)).map(picture => imageOf(picture.path, picture)),
]
function getSpecifications({ specification, sizeAndPrice: { price, inventory, code } }: Listing): SpecificationDraft {
  if (specification) return specification
  return {
    specifications: [],
    skus: [{ price: Number(price), stockNum: Number(inventory), sku: code, properties: [] }],
  }
}

export function toRequest(form: Listing): ProductPublishRequest {
  const { wayList, uploadList, serviceContracts } = form
  const { checkedId, freight, way } = wayList
  const video = uploadList.find(isVideo)
  return {
    ...getSpecifications(form),
    ...commissionOf(form.commissionList),
    ...form.place,
    categoryId: form.typeAndValuation?.typeId ?? '',
    productName: form.publishName || null,
    detailedDescription: form.describe,
    images: imagesOf(uploadList),
    video: { src: video?.path ?? '', name: video ? video.name || nameInStorage(video.path) : '' },
    serviceContracts: serviceContracts.length ? serviceContracts.map(({ name, path }) => ({ name, src: path })) : null,
    deliveryMethod: [checkedId && '2', way].filter(Boolean).join() || '0',
    // a draft may be without its freight
    freight: checkedId !== 1 ? null : freight === '' ? '' : toFen(freight) / 100,
    isPublic: form.isPublic,
    productExecutor: { executorId: form.myInfo.id || null, ...commissionOf(form.facilitatorList) },
    discount: discountOf(form.favorableBox),
  }
}

/** A draft is kept unchecked, with what the form needs to go on. */
export interface ListingDraft extends ProductPublishRequest {
  typeId: Id
  sonTypeId: Id
  fixedCommission?: boolean
}
export const toDraft = (form: Listing): ListingDraft => ({
  ...toRequest(form),
  typeId: form.typeAndValuation?.topId ?? '',
  sonTypeId: form.typeAndValuation?.sonTypeId ?? '',
  ...(form.commissionList.checked && { fixedCommission: form.commissionList.commissionIndex === 1 }),
})

// --- and back ---
const text = (figure: Figure) => String(figure ?? '')

/** The kind is that of the field that holds a value. */
function readCommission(amount: Figure, percentage: Figure, kind: 1 | 2): Commission {
  const [commissionAmount, commissionPercentage] = [text(amount), text(percentage)]
  const asPercentage = commissionPercentage !== '' && !(Number(commissionAmount) > 0)
  return {
    checked: commissionAmount !== '' || commissionPercentage !== '',
    commissionIndex: asPercentage ? 2 : commissionAmount !== '' ? 1 : kind,
    commissionAmount,
    commissionPercentage,
  }
}
function readDiscount({ type, discountValue, minSpend }: Partial<ProductPublishRequest['discount']>): Discount {
  const [value, least] = [text(discountValue), text(minSpend)]
  const { favorableBox } = emptyListing()
  const checked = !!Number(discountValue)
  if (type === 2) return { ...favorableBox, checked, type, satisfy: least, subtract: value }
  return { ...favorableBox, checked, piece: least, discount: value }
}
/** What a draft and a product have in common. With a video the first picture is its frame. */
function readCommon(
  record: Partial<Omit<ListingDraft, 'images' | 'video' | 'serviceContracts'>>,
  images: { src: string }[],
  video: { src?: string; name?: string } | null | undefined,
  contracts: { name: string; src: string }[],
): Listing {
  const blank = emptyListing()
  const ways = (record.deliveryMethod ?? '').split(',')
  const [sku] = record.skus ?? []
  const media = images.map((image, place) =>
    storedFile(image.src, { _id: `${place} ${image.src}`, name: nameInStorage(image.src), image }),
  )
  if (video?.src) media.splice(0, 1, storedFile(video.src, { name: video.name, isVideo: true, image: images[0] }))
  return {
    ...blank,
    publishName: record.productName ?? '',
    describe: record.detailedDescription ?? '',
    uploadList: media,
    wayList: {
      checkedId: !ways.includes('2') ? '' : (record.freight ?? null) === null ? 2 : 1,
      freight: text(record.freight),
      way: ways.find(way => ['1', '3', '4'].includes(way)) ?? '',
      mailbox: '',
    },
    place: {
      publishAddress: record.publishAddress ?? '',
      publishLatitude: record.publishLatitude ?? null,
      publishLongitude: record.publishLongitude ?? null,
      publishProvince: record.publishProvince,
      publishCity: record.publishCity,
      publishDistrict: record.publishDistrict,
    },
    ...(record.specifications?.length && record.skus?.length
      ? { specification: { specifications: record.specifications, skus: record.skus } }
      : sku && {
          sizeAndPrice: { price: text(sku.price || ''), inventory: text(sku.stockNum || ''), code: text(sku.sku) },
        }),
    commissionList: readCommission(
      record.commissionAmount,
      record.commissionPercentage,
      record.fixedCommission ? 1 : blank.commissionList.commissionIndex,
    ),
    isPublic: !!record.isPublic,
    serviceContracts: contracts.map(({ name, src }) => storedFile(src, { name })),
  }
}

export function fromRecord(record: ProductEditRecord): Listing {
  const { images, video, serviceContracts, categories, type, discountValue, minSpend } = record
  const [top, son] = (categories ?? []).map(list => list?.find(({ isChecked }) => isChecked))
  const tenths = type === 2 || !discountValue ? discountValue : Number(discountValue) / 10
  return {
    ...readCommon(
      record,
      (images ?? []).map(image => ({ ...image, src: image.url })),
      video && { src: video.url, name: video.name },
      (serviceContracts ?? []).map(({ name, url, src }) => ({ name, src: url || src || '' })),
    ),
    typeAndValuation: top && chosenCategory(top, son),
    myInfo: { id: record.executorId ?? '', name: record.executorName ?? '' },
    facilitatorList: readCommission(record.executorCommissionAmount, record.executorCommissionPercentage, 1),
    favorableBox: readDiscount({ type, discountValue: tenths, minSpend }),
  }
}

export function fromDraft(draft: Partial<ListingDraft>, typeAndValuation?: ChosenCategory): Listing {
  const { images, video, serviceContracts, productExecutor, discount } = draft
  return {
    ...readCommon(draft, images ?? [], video, serviceContracts ?? []),
    typeAndValuation,
    myInfo: { id: productExecutor?.executorId ?? '', name: '' },
    facilitatorList: readCommission(productExecutor?.commissionAmount, productExecutor?.commissionPercentage, 1),
    favorableBox: readDiscount(discount ?? {}),
  }
}

// --- what stands in the way ---
export type Area = 'facilitator' | 'favorableBox' | 'commissionList'
export interface Problem {
  text: string
  /** The id of the field to scroll to. */
  anchor?: string
  /** The hint belongs into this part of the other settings. */
  area?: Area
}

export const freightProblem = ({ checkedId, freight }: DeliveryWays) => {
  if (checkedId !== 1) return ''
  if (freight === '') return '请填写运费'
  return within(freight, 0, 9999) ? '' : '运费最少为0元，最多9999元'
}
function executorProblem(
  { checked, commissionIndex, commissionAmount, commissionPercentage }: Commission,
  least: number,
) {
  if (!checked) return ''
  if (commissionIndex === 2) {
    if (commissionPercentage === '') return '请设置负责人提成的百分比'
    return within(commissionPercentage, 1, 50) ? '' : '负责人提成的百分比范围为1%-50%'
  }
  if (commissionAmount === '') return '请设置负责人提成的固定提成'
  const percent = toFen(commissionAmount) * 100
  return within(percent, toFen(least), toFen(least) * 50) ? '' : '负责人提成的固定提成取值范围为最低价格的1%-50%'
}
function promotionProblem(
  { checked, commissionIndex, commissionAmount, commissionPercentage }: Commission,
  least: number,
) {
  if (!checked) return ''
  if (commissionIndex === 2) {
    if (commissionPercentage === '') return '请输入要设置的佣金比例'
    return within(commissionPercentage, 0, 80) ? '' : '佣金比例最大值80%，最小值为0'
  }
  if (commissionAmount === '') return '请输入要设置的固定佣金'
  return within(commissionAmount, 0, least) ? '' : `固定佣金最小值为0，最大值不能高于您设置的最低价格${least}`
}

/** Neither a product nor a draft goes out with files that are still on their way. */
export function uploadProblem({ uploadList, serviceContracts }: Listing) {
  const running = uploadList.filter(isRunning)
  if (running.some(isVideo)) return '视频正在上传中，请稍等~'
  if (running.length) return '图片正在上传中，请稍等~'
  return serviceContracts.some(isRunning) ? '合同正在上传中，请稍等~' : ''
}

/** The first thing that keeps the form from being published; for a preview, uploads and delivery ways do not matter. */
export function firstProblem(form: Listing, forPreview = false): Problem | undefined {
  const { uploadList, typeAndValuation: category, wayList, specification, sizeAndPrice } = form
  const { price, inventory, code } = sizeAndPrice
  const { checkedId, freight, way } = wayList
  const least = Math.min(...getSpecifications(form).skus.map(sku => Number(sku.price)))
  const single = !specification
  const onItsWay = forPreview ? '' : uploadProblem(form)
  const posted = !forPreview && !!category?.property.length
  const noFreight = checkedId === 1 && freight === ''

  const checks: [broken: unknown, text: string, anchor?: string][] = [
    [!form.publishName.trim(), '请输入服务商品标题!', 'publishName'],
    [!form.describe, '请输入服务商品描述!', 'describe'],
    [!uploadList.length, '请上传至少一张，最多9张照片!', 'uploadList'],
    [onItsWay, onItsWay],
    [!category, '请选择服务分类', 'typeAndValuation'],
    [posted && !way && (!checkedId || noFreight), '请选择交付方式!', 'wayList'],
    [posted && noFreight, '请输入运费!', 'wayList'],
    [posted && freightProblem(wayList), freightProblem(wayList), 'wayList'],
    [single && category?.isManySpecification, '请添加商品规格', 'specificationInfo'],
    [single && !within(price, 0.01, 1e8), '请输入有效价格', 'price'],
    [single && !(Number(inventory) > 0), '请输入库存，必须大于0', 'inventory'],
    [single && /[^A-Za-z0-9]/.test(code), '编码只能输入英文字母或数字组合', 'code'],
  ]
  const found = checks.find(([broken]) => broken)
  if (found) return { text: found[1], anchor: found[2] }
  const areas: [Area, text: string][] = [
    ['facilitator', form.myInfo.id ? executorProblem(form.facilitatorList, least) : '请选择服务商!'],
    ['favorableBox', offerProblem(form.favorableBox)],
    ['commissionList', promotionProblem(form.commissionList, least)],
  ]
  const [area, text] = areas.find(([, text]) => text) ?? []
  return text ? { text, anchor: area, area } : undefined
}

/** Specifications in a few figures. */
export function summaryOf({ skus }: SpecificationDraft) {
  const prices = skus.map(({ price }) => Number(price))
  return {
    inventory: skus.reduce((sum, { stockNum }) => sum + Number(stockNum), 0),
    min: Math.min(...prices),
    max: Math.max(...prices),
    list: skus.map(({ properties, ...sku }) => ({ ...sku, name: (properties ?? []).map(({ value }) => value).join() })),
  }
}
