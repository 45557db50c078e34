import { later, page } from '@/utils/page'
import { checkout, redPackets, result } from './samples'
import type { ProductQuery } from './preview/useProduct'
import type { SpecificationQuery } from './specification/useSpecification'

export default {
  'accountFunds/accountFunds': later(),
  'addPosition/addPosition': later(),
  'addShippingAddress/addShippingAddress': page<{ addressId?: string | number }>('收货地址'),
  'adminSettings/adminSettings': later(),
  'buyAiNum/buyAiNum': page('AI助理包'),
  'deliveryAddress/deliveryAddress': page<{ getAddress?: string | boolean }>('我的收货地址'),
  'invitationDetails/invitationDetails': later(),
  'manageWorks/manageWorks': later(),
  'myPublish/myPublish': later(),
  'mySales/mySales': later(),
  'orderManage/orderManage': page<{ status?: string; newStatus?: number; beginDay?: string; endDay?: string }>(
    '订单管理',
  ),
  'personalOrders/personalOrders': page<{ staff: string; status?: number; newStatus?: number }>('员工订单详情', {
    staff: '{"id":1003,"storeId":301,"nickName":"周慕云","mobile":"13800000003"}',
  }),
  'preview/components/selectRedPacket': page<{ redPacketId?: string | number }>('选择红包', {}, {}, redPackets),
  'preview/preview': page<ProductQuery>('商品详情', { buyId: 501, type: 21 }),
  'preview/result': page<{ flag?: boolean }>('订单支付', { flag: true }, {}, result),
  'preview/verify': page('确认订单', {}, {}, checkout),
  'redPacket/details': later(),
  'redPacket/myRedPacket': later(),
  'redPacket/redPacket': later(),
  'smallpage/smallpage': later(),
  'specification/specification': page<SpecificationQuery>('商品规格', { id: 110 }),
  'storeOrderDetails/storeOrderDetails': page<{ orderId?: string | number; detailType?: 1 | 2 }>('订单详情', {
    orderId: 9002,
  }),
  'universePublicize/universePublicize': later(),
  'upgradeRenewal/upgradeRenewal': page('续费管理'),
  'workbench/workbench': later(),
}
