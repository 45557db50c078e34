import { later } from '@/utils/page'

export default {
  'addShippingAddress/addShippingAddress': later(),
  'buyAiNum/buyAiNum': later(),
  'deliveryAddress/deliveryAddress': later(),
  'invitationDetails/invitationDetails': later(),
  'manageWorks/manageWorks': later(),
  'orderManage/orderManage': later(),
  'personalOrders/personalOrders': later(),
  'preview/components/selectRedPacket': later(),
  'preview/preview': later(),
  'preview/result': later(),
  'preview/verify': later(),
  'redPacket/details': later(),
  'redPacket/myRedPacket': later(),
  'redPacket/redPacket': later(),
  'smallpage/smallpage': later(),
  'storeOrderDetails/storeOrderDetails': later(),
  'upgradeRenewal/upgradeRenewal': later(),
  'workbench/workbench': later(),
}
