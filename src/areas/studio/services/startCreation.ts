import { type PaintCreationResult, STUDIO_ORDER_TYPE, pointsPay } from '@/api/studio/painting'
import { globalData } from '@/env'
import type { ApiResponse } from '@/utils/calls/request'
import { sendOnce } from '@/utils/state/sendOnce'
import { withLoadingCover } from '@/utils/state/loadingCover'
import type { Id } from '@/utils/text/id'
import { readStorage } from '@/platform/phoneStorage'

type Order = Required<Pick<PaintCreationResult, 'orderId' | 'orderNo'>>
const pay = (order: Order) =>
  pointsPay({
    ...order,
    applicationTpye: globalData.publicType,
    openId: readStorage('openid') || '',
    orderType: STUDIO_ORDER_TYPE,
    wayCode: 'WX_LITE',
  })

/**
 * Sends the request that generates a work. If the platform answers with an order, the order is paid with the user's points, and `paid` in
 * the result is true. Rejects with the platform's refusal.
 * `name` says what the user creates, for messages. `coverText` is the text on the loading cover.
 */
export const startCreation = <Body extends { sceneSubjectId?: Id; id?: Id }>(
  name: string,
  create: (body: Body) => Promise<ApiResponse<PaintCreationResult | null>>,
  body: Body,
  coverText = '',
) =>
  sendOnce(
    name,
    () =>
      withLoadingCover(async () => {
        const answer = await create(body)
        if (answer.code !== 200) return answer
        const { orderId, orderNo } = answer.data ?? {}
        return orderId && orderNo ? { ...(await pay({ orderId, orderNo })), paid: true } : answer
      }, coverText),
    '我的创作',
    // By this id, `sendOnce` recognises a repetition: the theme of the work, or the work that is copied. The texts and pictures of the
    // request aren't compared, because after a restart the user enters them again, and the same picture gets a new address.
    body.sceneSubjectId ?? body.id,
  ).then(answer => (answer.code === 200 ? { paid: 'paid' in answer } : Promise.reject(answer)))
