import { page } from '@/utils/pages/page'
import type { ShopOpeningStatusQuery } from './opening/useShopOpening'
import type { SpecificationQuery } from './products/specification/useSpecification'
import { croppingPageSampleData, previewPageSampleData } from './products/productForm/samples'
import type { PublishProductQuery } from './products/productForm/useListing'

/** The addresses of the pages in this area, each with the file that draws it. */
export default {
  'pages_invoice/releasePage/opencapital': page('opening/findCapital.vue'),
  'pages_invoice/releasePage/openingastore': page<{ bom?: 1 | 2; isView?: boolean }>('opening/aboutShops.vue'),
  'pages_invoice/releasePage/postingDetails': page<{ id?: 1 | 2; isView?: boolean }>(
    'opening/cardAndShop/cardAndShop.vue',
    '',
    { sample: { id: 2 } },
  ),
  'pages_invoice/releasePage/releasePage': page<{ release?: string }>('opening/beforePublishing.vue', '', {
    sample: {
      release: '{"hasBusinessCard":false,"hasStore":false}',
    },
  }),
  'pages_potential_stores/Custom/Custom': page('showcase/showrooms/showrooms.vue', '设计/挂载3D小宇宙'),
  'pages_potential_stores/buyAiNum/buyAiNum': page('assistantPacks.vue', 'AI助理包'),
  'pages_potential_stores/camera/camera': page<{ imgLength?: number; video?: boolean }>(
    'products/productCamera.vue',
    '',
    { style: { navigationBarTextStyle: 'white' } },
  ),
  'pages_potential_stores/commissionMarket/commissionMarket': page(
    'products/commissionMarket/commissionMarket.vue',
    '佣金市场',
  ),
  'pages_potential_stores/editShopInfo/inventory': page<{ userId?: string | number }>(
    'products/editStock.vue',
    '修改库存',
    { stored: { changeInventoryIds: [501] } },
  ),
  'pages_potential_stores/editShopInfo/price': page<{ userId?: string | number }>(
    'products/editPrices.vue',
    '修改价格',
    { stored: { changePriceIds: [501] } },
  ),
  'pages_potential_stores/manageWorks/manageWorks': page<{ userId?: string | number }>(
    'showcase/portfolio/portfolio.vue',
    '作品集-管理',
  ),
  'pages_potential_stores/moreMarketplace/moreMarketplace': page('showcase/sharedWorks.vue', '3D小店共享作品集'),
  'pages_potential_stores/myPublish/myPublish': page<{ userId?: string | number; index?: number }>(
    'products/myProducts/myProducts.vue',
    '我的服务管理',
  ),
  'pages_potential_stores/mySales/mySales': page<{ userId?: string | number; page?: string; current?: 0 | 1 }>(
    'products/carriedProducts.vue',
    '我的带货',
  ),
  'pages_potential_stores/orderManage/orderManage': page<{
    status?: string
    newStatus?: number
    beginDay?: string
    endDay?: string
  }>('orders/shopOrders.vue', '订单管理'),
  'pages_potential_stores/personalOrders/personalOrders': page<{
    userId: string | number
    storeId: string | number
    status?: number
    newStatus?: number
  }>('orders/memberOrders.vue', '员工订单详情', { sample: { userId: 1003, storeId: 301 } }),
  'pages_potential_stores/sameStore/sameStore': page('products/sharedProducts.vue', '同店共享'),
  'pages_potential_stores/specification/specification': page<SpecificationQuery>(
    'products/specification/specification.vue',
    '商品规格',
    { ofUser: true, sample: { id: 110 } },
  ),
  'pages_potential_stores/storeOrderDetails/storeOrderDetails': page<{ orderId?: string | number; detailType?: 1 | 2 }>(
    'orders/orderDetail/orderDetail.vue',
    '订单详情',
    {
      sample: {
        orderId: 9002,
      },
    },
  ),
  'pages_potential_stores/universePublicize/universePublicize': page('showcase/aboutShowrooms.vue', '3D小宇宙'),
  'pages_potential_stores/upgradeRenewal/upgradeRenewal': page('renewal/renewal.vue', '续费管理'),
  'pages_shop/dataCenter/dataCenter': page<{ isStore?: boolean; index?: number }>(
    'figures/dataCenter/dataCenter.vue',
    '数据中心',
    { login: true, sample: { index: 3 } },
  ),
  'pages_shop/fastOpenShop/fastOpenShop': page<{ inviteCode?: string }>(
    'opening/fastOpening/fastOpening.vue',
    '快速开店',
  ),
  'pages_shop/memberDetail/memberDetail': page<{ userId: string | number; shopkeeper?: 0 | 1 }>(
    'members/memberDetail/memberDetail.vue',
    '成员详情',
    {
      sample: {
        userId: 1303,
        shopkeeper: 0,
      },
    },
  ),
  'pages_shop/memberList/memberList': page('members/memberList/memberList.vue', '成员列表'),
  'pages_shop/openShop/createShop': page<{ packageId: string | number }>(
    'opening/createShop/createShop.vue',
    '创建小店',
    {
      sample: { packageId: 82 },
    },
  ),
  'pages_shop/openShop/shopStatus': page<ShopOpeningStatusQuery>('opening/openingStatus.vue', 'Drelby小店', {
    sample: { status: 1, storeId: 401 },
  }),
  'pages_shop/publish/components/imageTailor': page('products/cropPictures.vue', '裁剪图片', {
    stored: croppingPageSampleData,
    style: { navigationBarTextStyle: 'white' },
  }),
  'pages_shop/publish/preview': page('products/productPreview.vue', '预览专业服务商品', {
    stored: previewPageSampleData,
  }),
  'pages_shop/publish/publish': page<PublishProductQuery>('products/productForm/productForm.vue', '发布服务商品', {
    sample: { editId: 501, back: true },
  }),
  'pages_shop/shopDataDetails/shopDataDetails': page<{ id: string | number }>(
    'figures/productFigures.vue',
    '商品数据详情',
    { sample: { id: 501 } },
  ),
  'pages_shop/storeCenter/storeCenter': page<{ userId: string | number }>('storefront/storefront.vue', '', {
    sample: { userId: 1003 },
  }),
}
