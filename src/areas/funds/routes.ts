import { page } from '@/utils/pages/page'
import type { WithdrawalQuery } from './withdraw/useWithdrawal'

/** The addresses of the pages in this area, each with the file that draws it. */
export default {
  'pages_invoice/myWallet/myWallet': page('wallet.vue', '我的钱包', { login: true }),
  'pages_potential_stores/accountFunds/accountFunds': page<{ storeId?: string | number }>('shopFunds.vue', '账户资金', {
    ofUser: 'storeId',
    sample: { storeId: 301 },
  }),
  'pages_potential_stores/accountFunds/components/withdraw/withdraw': page<WithdrawalQuery>(
    'withdraw/withdraw.vue',
    '提现',
    {
      login: true,
      ofUser: 'commission',
      sample: {
        businessType: 0,
        storeId: 301,
        bankNameAndTailNumber: '支付宝',
        minAccount: 10,
      },
    },
  ),
  'pages_potential_stores/addBankCard/addBankCard': page<{ id?: string | number }>('bankCardForm.vue', '银行卡'),
  'pages_potential_stores/applicationForm/applicationForm': page<{ storeId?: string | number; tId?: string }>(
    'withdrawalRequests.vue',
    '提现申请单',
    { ofUser: 'storeId', sample: { storeId: 301 } },
  ),
  'pages_potential_stores/bankCard/bankCard': page<{ index?: 0 | 1 | 2; bankNameAndTailNumber?: string }>(
    'payoutAccounts/payoutAccounts.vue',
    '卡包',
    { sample: { index: 2 } },
  ),
  'pages_potential_stores/capitalFlow/capitalFlow': page<{
    storeId: string | number
    businessTypeIndex?: number
    statusIndex?: number
  }>('fundMovements/fundMovements.vue', '店铺资金明细', {
    ofUser: 'storeId',
    sample: {
      storeId: 301,
    },
  }),
  'pages_potential_stores/invitationDetails/invitationDetails': page('shopInvitations.vue', '邀请开店赢现金'),
  'pages_potential_stores/marginPayment/marginPayment': page<{
    storeId?: string | number
    bankNameAndTailNumber?: string
    minAccount?: number
  }>('shopBond.vue', '缴纳Drelby小店履约保证金', { ofUser: 'storeId' }),
  'pages_potential_stores/redPacket/details': page<{ id: string | number }>(
    'redPackets/redPacketDetail/redPacketDetail.vue',
    '红包详情',
    { sample: { id: 61 } },
  ),
  'pages_potential_stores/redPacket/myRedPacket': page('redPackets/myRedPackets.vue', '红包'),
  'pages_potential_stores/redPacket/redPacket': page<{ code?: string }>(
    'redPackets/inviteFriends/inviteFriends.vue',
    '',
    { sample: { code: 'YD1003' } },
  ),
  'pages_potential_stores/runningWater/runningWater': page<{ storeId?: string | number }>(
    'depositsAndWithdrawals.vue',
    '充提流水',
    { ofUser: 'storeId', sample: { storeId: 301 } },
  ),
  'pages_potential_stores/runningWaterDetails/runningWaterDetails': page('depositOrWithdrawal.vue', '充提详情', {
    login: true,
    stored: {
      fundMovement: {
        kind: '充值',
        businessType: '保证金充值',
        amount: 500,
        createTime: '2026-11-20 10:24:08',
        businessNo: 'BZ30120',
      },
    },
  }),
  'pages_potential_stores/settleQuery/settleDetail': page<{ statementNo: string }>(
    'settlementDetail.vue',
    '结算单详情',
    { sample: { statementNo: 'JS3012' } },
  ),
  'pages_potential_stores/settleQuery/settleQuery': page('settlements.vue', '结算查询'),
}
