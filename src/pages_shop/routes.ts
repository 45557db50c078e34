import { page } from '@/utils/page'
import type { PublishQuery } from './publish/useListing'

type Id = string | number

export default {
  'dataCenter/dataCenter': page<{ isStore?: boolean; index?: number }>('数据中心', { index: 3 }),
  'fastOpenShop/fastOpenShop': page<{ inviteCode?: string }>('快速开店'),
  'memberDetail/memberDetail': page<{ userId: Id; shopkeeper?: 0 | 1 }>('成员详情', { userId: 1303, shopkeeper: 0 }),
  'memberList/memberList': page('成员列表'),
  'openShop/createShop': page<{ productObj?: string }>('创建小店', {
    productObj: '{"id":82,"name":"个人专业版","price":365,"storeVersion":2,"introductions":["商品数量不限"]}',
  }),
  'openShop/shopStatus': page<{ status?: 1 | 2; storeId?: Id; orderId?: Id; goUser?: boolean }>('Drelby小店', {
    status: 1,
    storeId: 401,
  }),
  'publish/components/imageTailor': page('裁剪图片'),
  'publish/preview': page('预览专业服务商品'),
  'publish/publish': page<PublishQuery>(
    '发布服务商品',
    { editId: 501, back: true },
    { 'app-plus': { popGesture: 'none' } },
  ),
  'shopDataDetails/shopDataDetails': page<{ id: Id }>('商品数据详情', { id: 501 }),
  'storeCenter/storeCenter': page<{ userId: Id }>('', { userId: 1003 }),
}
