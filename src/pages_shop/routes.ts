import { page } from '@/utils/page'
import { published, shot } from './publish/samples'
import type { PublishQuery } from './publish/useListing'

export default {
  'commentCenter/commentCenter': page<{ orderId: string | number }>('评价', { orderId: 9005 }),
  'fastOpenShop/fastOpenShop': page<{ inviteCode?: string }>('快速开店'),
  'memberDetail/memberDetail': page<{ userId: string | number; shopkeeper?: 0 | 1 }>('成员详情', {
    userId: 1303,
    shopkeeper: 0,
  }),
  'memberList/memberList': page('成员列表'),
  'openShop/createShop': page<{ productObj?: string }>('创建小店', {
    productObj: '{"id":82,"name":"个人专业版","price":365,"storeVersion":2,"introductions":["商品数量不限"]}',
  }),
  'openShop/shopStatus': page<{
    status?: 1 | 2
    storeId?: string | number
    orderId?: string | number
    goUser?: boolean
  }>('Drelby小店', { status: 1, storeId: 401 }),
  'preview/preview': page<{ buyId?: string | number; type?: number }>('商品详情'),
  'publish/components/imageTailor': page('裁剪图片', {}, {}, shot),
  'publish/preview': page('预览专业服务商品', {}, {}, published),
  'publish/publish': page<PublishQuery>(
    '发布服务商品',
    { editId: 501, back: true },
    { 'app-plus': { popGesture: 'none' } },
  ),
  'storeCenter/storeCenter': page<{ userId: string | number }>('', { userId: 1003 }),
  'dataCenter/dataCenter': page<{ isStore?: boolean; index?: number }>('数据中心', { index: 3 }),
  'shopDataDetails/shopDataDetails': page<{ id: string | number }>('商品数据详情', { id: 501 }),
}
