// a professional's own consultation service: how it is opened, sold and shared
import { myConsultServiceStaus, shareConsultCard2, shareConsultPlacard2 } from '@/api/card'
import { consultancyOffSale, consultancyOnSale, queryStoreAndConsultService } from '@/api/consult'
import { answer, Refusal, type Caller } from './answers'
import { personOf } from './catalogue'
import { services } from './consult'
import { owing } from './consultRefunds'
import { same } from './orders'
import { PLATFORM_CARD } from './professionals'
import { shops } from './runtime'

const hasService = (userId: unknown) => !!personOf(userId)?.perMinute

answer(queryStoreAndConsultService, (_, { user }) => ({
  consultService: hasService(user.userId),
  hasStore: !!shops.mine[user.userId],
  storeId: shops.mine[user.userId]?.storeId,
}))
answer(myConsultServiceStaus, (_, { user }) => [
  { title: '创建名片', remark: '让客户认识您', status: user.hasBusinessCard, bizType: 'BUSINESSCARD' },
  { title: '开通小店', remark: '咨询收益进入小店账户', status: !!shops.mine[user.userId], bizType: 'STORE' },
  { title: '发布咨询服务', remark: '设置价格与服务时间', status: hasService(user.userId), bizType: 'CONSULT' },
])

const sell =
  (closed: boolean) =>
  ({ productId }: { productId: unknown }, { user }: Caller) => {
    if (!same(productId, PLATFORM_CARD + Number(user.userId))) return new Refusal(4001, '服务不存在')
    if (closed && owing(user.userId).length) return new Refusal(4011, '客户的咨询卡还有余额，请先退款')
    services.of[user.userId] = { ...services.of[user.userId], closed: closed || undefined }
    return null
  }
answer(consultancyOnSale, sell(false))
answer(consultancyOffSale, sell(true))

answer(shareConsultCard2, () => '/files/yx/consult_cover.png')
answer(shareConsultPlacard2, () => '/files/yx/poster.png')
