import { toast } from '@/utils/state/toast'

/** Whether the screen said what it costs now, or more. Else the user is told, and his next tap agrees. */
export function hasSeen(price: number | undefined, shown?: number) {
  if (price === undefined) throw '加载失败，请稍后重试'
  if (shown !== undefined && price <= shown) return true
  toast(`本次消耗${price}积分，请确认后再生成`)
  return false
}
