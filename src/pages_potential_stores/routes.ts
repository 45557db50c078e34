import { page } from '@/utils/page'
import type { WithdrawalQuery } from './accountFunds/components/withdraw/useWithdrawal'
import { checkout, redPackets, result } from './samples'
import type { TaskQuery } from './addTask/useTaskForm'
import type { ProductQuery } from './preview/useProduct'
import type { SectorSetupQuery } from './components/team'
import type { SpecificationQuery } from './specification/useSpecification'

export default {
  'Custom/Custom': page('设计/挂载3D小宇宙'),
  'accountFunds/accountFunds': page<{ storeId?: string | number }>('账户资金', { storeId: 301 }),
  'accountFunds/components/withdraw/withdraw': page<WithdrawalQuery>('提现', {
    businessType: 0,
    storeId: 301,
    bankNameAndTailNumber: '支付宝',
    minAccount: 10,
  }),
  'addBankCard/addBankCard': page<{ id?: string | number }>('银行卡'),
  'addPosition/addPosition': page('职位设置'),
  'addressBook/addressBook': page('通讯录'),
  'addShippingAddress/addShippingAddress': page<{ addressId?: string | number }>('收货地址'),
  'addTask/addTask': page<TaskQuery>('添加任务', { id: 7001 }),
  'adminSettings/adminSettings': page<{ index?: 5 | 8; title?: string }>('店铺设置', { index: 8 }),
  'applicationForm/applicationForm': page<{ storeId?: string | number; tId?: string }>('提现申请单', { storeId: 301 }),
  'bankCard/bankCard': page<{ index?: 0 | 1 | 2; bankNameAndTailNumber?: string }>('卡包', { index: 2 }),
  'buyAiNum/buyAiNum': page('AI助理包'),
  'camera/camera': page<{ imgLength?: number; video?: boolean }>(),
  'capitalFlow/capitalFlow': page<{ storeId: string | number; businessTypeIndex?: number; statusIndex?: number }>(
    '店铺资金明细',
    { storeId: 301 },
  ),
  'commissionMarket/commissionMarket': page('佣金市场'),
  'deliveryAddress/deliveryAddress': page<{ getAddress?: string | boolean }>('我的收货地址'),
  'departmentDetails/departmentDetails': page<{
    groupId: string | number
    id: string | number
    groupPId: string | number
    titleArr: string
  }>('', { groupId: 1, id: 1, groupPId: 0, titleArr: '["知衡法律服务","诉讼部"]' }),
  'document/document': page<{ parentId?: string | number; title?: string }>('文件资料', { parentId: 8003 }),
  'editShopInfo/inventory': page<{ userId?: string | number }>('修改库存', {}, {}, { changeInventoryIds: [501] }),
  'editShopInfo/price': page<{ userId?: string | number }>('修改价格', {}, {}, { changePriceIds: [501] }),
  'invitationDetails/invitationDetails': page('邀请开店赢现金'),
  'manageWorks/manageWorks': page<{ userId?: string | number }>('作品集-管理'),
  'marginPayment/marginPayment': page<{
    storeId?: string | number
    bankNameAndTailNumber?: string
    minAccount?: number
  }>('缴纳Drelby小店履约保证金'),
  'moreMarketplace/moreMarketplace': page('3D小店共享作品集'),
  'msgDetail/msgDetail': page<{ labelId: string | number }>('消息详情', { labelId: 601 }),
  'myPublish/myPublish': page<{ userId?: string | number; index?: number }>('我的服务管理'),
  'mySales/mySales': page<{ userId?: string | number; page?: string; current?: 0 | 1 }>('我的带货'),
  'orderManage/orderManage': page<{ status?: string; newStatus?: number; beginDay?: string; endDay?: string }>(
    '订单管理',
  ),
  'performance/performance': page('绩效考核'),
  'personalOrders/personalOrders': page<{ staff: string; status?: number; newStatus?: number }>('员工订单详情', {
    staff: '{"id":1003,"storeId":301,"nickName":"周慕云","mobile":"13800000003"}',
  }),
  'preview/components/selectRedPacket': page<{ redPacketId?: string | number }>('选择红包', {}, {}, redPackets),
  'preview/preview': page<ProductQuery>('商品详情', { buyId: 501, type: 21 }),
  'preview/result': page<{ flag?: boolean }>('订单支付', { flag: true }, {}, result),
  'preview/verify': page('确认订单', {}, {}, checkout),
  'redPacket/details': page<{ id: string | number }>('红包详情', { id: 61 }),
  'redPacket/myRedPacket': page('红包'),
  'redPacket/redPacket': page<{ code?: string }>('', { code: 'YD1003' }),
  'runningWater/runningWater': page<{ storeId?: string | number }>('充提流水', { storeId: 301 }),
  'runningWaterDetails/runningWaterDetails': page<{ type: 1 | 2; data: string }>('充提详情', {
    type: 1,
    data: '{"businessType":"保证金充值","amount":500,"createTime":"2026-11-20 10:24:08","businessNo":"BZ30120"}',
  }),
  'sameStore/sameStore': page('同店共享'),
  'sectorSetup/sectorSetup': page<SectorSetupQuery>('部门设置', {
    type: 3,
    memberData:
      '{"type":2,"id":4003,"userId":1303,"groupId":3,"groupNameOrUserName":"王承宇","mobile":"13710001303","groupName":"市场部"}',
  }),
  'settleQuery/settleDetail': page<{ statementNo: string }>('结算单详情', { statementNo: 'JS3012' }),
  'settleQuery/settleQuery': page('结算查询'),
  'shopKeeper/shopKeeper': page('数据中心', {}, { enablePullDownRefresh: true }),
  'smallpage/smallpage': page('', {}, { enablePullDownRefresh: true }),
  'specification/specification': page<SpecificationQuery>('商品规格', { id: 110 }),
  'storeOrderDetails/storeOrderDetails': page<{ orderId?: string | number; detailType?: 1 | 2 }>('订单详情', {
    orderId: 9002,
  }),
  'taskManager/taskManager': page<{ index?: number; taskIds?: string; userId?: string | number }>('任务管理'),
  'taskDetails/taskDetails': page<{ id: string | number }>('任务详情', { id: 7001 }),
  'universePublicize/universePublicize': page('3D小宇宙'),
  'upgradeRenewal/upgradeRenewal': page('续费管理'),
  'viewDepartment/viewDepartment': page<{ groupId: string | number; titleArr: string }>('', {
    groupId: 1,
    titleArr: '["知衡法律服务","诉讼部"]',
  }),
  'workbench/workbench': page('工作台'),
  'workTeam/workTeam': page('工作团队'),
}
