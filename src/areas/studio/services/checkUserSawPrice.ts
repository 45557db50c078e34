import { toast } from '@/utils/state/toast'

/**
 * Whether the page has shown the user the present price, or a higher one. If not, a message tells him the price, and he has to tap again.
 */
export function checkUserSawPrice(price: number | undefined, shown?: number) {
  if (price === undefined) throw new Error('加载失败，请稍后重试')
  if (shown !== undefined && price <= shown) return true
  toast(`本次消耗${price}积分，请确认后再生成`)
  return false
}
