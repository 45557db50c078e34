import { type PaintCreationResult, STUDIO_ORDER, pointsPay } from '@/api/studio/painting'
import { globalData } from '@/env'
import { useCredits } from '@/services/payment/useCredits'
import type { ApiResponse } from '@/utils/calls/request'
import { sendOnce } from '@/utils/state/sendOnce'
import { covered } from '@/utils/state/loadingCover'

type Order = Required<Pick<PaintCreationResult, 'orderId' | 'orderNo'>>
const pay = (order: Order) =>
  pointsPay({
    ...order,
    applicationTpye: globalData.publicType,
    openId: uni.getStorageSync('openid') || '',
    orderType: STUDIO_ORDER,
    wayCode: 'WX_LITE',
  })

/**
 * Starts a work and, when the platform made an order of it, pays that with points; `paid` tells whether there was one.
 * Rejects with the answer that refuses. `name` is what is made; `making` covers the page meanwhile.
 */
export const startCreation = <Body extends object>(
  name: string,
  create: (body: Body) => Promise<ApiResponse<PaintCreationResult | null>>,
  body: Body,
  making = '',
) =>
  sendOnce(
    name,
    () =>
      covered(async () => {
        const answer = await create(body)
        if (answer.code !== 200) return answer
        const { orderId, orderNo } = answer.data ?? {}
        return orderId && orderNo ? { ...(await pay({ orderId, orderNo })), paid: true } : answer
      }, making),
    '我的创作',
  )
    .then(answer => (answer.code === 200 ? { paid: 'paid' in answer } : Promise.reject(answer)))
    .finally(() => void useCredits().refresh()) // also after a failure: the points may be gone
