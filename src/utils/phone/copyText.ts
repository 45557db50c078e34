import { toast } from '@/utils/state/toast'

export const copyText = (data: string, title = '复制成功') =>
  uni.setClipboardData({ data, showToast: false, success: () => toast(title) })
