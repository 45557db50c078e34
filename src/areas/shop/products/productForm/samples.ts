import type { ProductPreviewRecord } from './previewRecord'

/**
 * Sample data for the preview and the cropping page. Normally, these pages get their data from the publishing form and the camera. With the
 * samples, they can be opened on their own.
 */
const pictures = ['box-violet', 'box-sand'].map(name => ({ name, src: `/files/goods/${name}.png` }))
const dataInfo: ProductPreviewRecord = {
  productName: '产品包装设计，含三稿提案',
  detailedDescription: '先聊产品，再出三稿。七天内交付，附印刷文件。',
  categoryId: 121,
  style: 12,
  tags: [
    { type: 3, name: '包邮' },
    { type: 6, name: '七天无理由' },
  ],
  images: pictures,
  video: { src: '', name: '' },
  specifications: [{ specification: '尺寸', options: [{ value: '小号' }, { value: '大号' }] }],
  skus: [
    { price: 880, stockNum: 9, properties: [{ name: '尺寸', value: '小号' }] },
    { price: 1280, stockNum: 5, properties: [{ name: '尺寸', value: '大号' }] },
  ],
  serviceContracts: [{ name: '服务合同.pdf', src: '/files/server/contract.pdf' }],
  deliveryMethod: '2',
  freight: null,
  isPublic: true,
  commissionAmount: null,
  commissionPercentage: null,
  productExecutor: { executorId: 1003, commissionAmount: null, commissionPercentage: null },
  discount: { type: 1, discountValue: null, minSpend: null },
  publishAddress: '',
  publishLatitude: null,
  publishLongitude: null,
}
export const previewPageSampleData = { dataInfo }
export const croppingPageSampleData = { shopingImg: pictures }
