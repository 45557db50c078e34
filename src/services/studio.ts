import { pointsPay, type PaintCreationResult } from '@/api/painting'
import { env, globalData } from '@/env'
import type { ApiResponse } from '@/utils/request'
import { openPage, pageUrl } from '@/utils/page'

/** From a studio's tab bar to that tab of the home shell. */
export function toShell(index: number) {
  uni.setStorageSync('lookForPainter', 1)
  uni.navigateTo({
    url: pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex', { index }),
    fail: () => uni.redirectTo({ url: pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex', { index: 0 }) }),
  })
}

/** The board with the works in the making. `tabCurrent`: 1 word art, 2 videos. */
export const openBoard = (tabCurrent?: number) =>
  openPage(pageUrl('/pages_draw/pages_drawIndex/pages_drawIndex', { index: 3, tabCurrent }))

export const readTerms = (document: 'AIagreement' | 'agreement2D' | 'potentialAI') =>
  openPage(pageUrl('/pages_adhibition/agreement/agreement', { url: `${env.OFFICE_URL}/${document}` }))

/** Starts a work and, when the platform made an order of it, pays that with points. Rejects with the answer that refuses. `paid` tells whether there was something to pay. */
export async function startCreation(create: () => Promise<ApiResponse<PaintCreationResult | null>>) {
  const answer = await create()
  if (answer.code !== 200) throw answer
  const { orderId, orderNo } = answer.data ?? {}
  if (!orderId || !orderNo) return { paid: false }
  const payment = await pointsPay({
    applicationTpye: globalData.publicType,
    openId: uni.getStorageSync('openid') || '',
    orderId,
    orderNo,
    orderType: 12,
    wayCode: 'WX_LITE',
  })
  if (payment.code !== 200) throw payment
  return { paid: true }
}
